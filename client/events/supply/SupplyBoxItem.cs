using System.Collections;
using static Ironveil.Client.CSVManager;

namespace Ironveil.Client;

/// <summary>A prize of the supply box.</summary>
public struct KX_SUPPLYBOX_FULL_ITEM_INFO
{
    /// <summary>1 is top, 2 rare, 3 normal.</summary>
    public ushort item_type;

    /// <summary>An id of the table SupplyBox.</summary>
    public int item_id;

    /// <summary>How many are left.</summary>
    public int item_count;
    [Unused] public string item_code;
}

/// <summary>A prize in the visible row of the supply box.</summary>
public struct KX_SUPPLYBOX_ITEM_INFO
{
    public int item_id;

    /// <summary>The card shows the count from the list of all prizes.</summary>
    [Unused] public int item_count;
}

/// <summary>The card of a prize, in the row or in the list of all prizes.</summary>
public sealed class SupplyBoxItem : Component
{
    /// <summary>Change of the opacity per second, on a scale to 255.</summary>
    const float FadeSpeed = 300;

    public RewardCard itemImage = null!;
    public Text nameText = null!;
    public Text quantityLeftText = null!;

    /// <summary>The labels of a normal, a rare and a top prize.</summary>
    public SceneObject[] BoxBG = [];

    /// <summary>The flashes of a top, a rare and a normal prize.</summary>
    public UiRect[] refreshImage = [];

    [NotStored] public string itemName = "";

    /// <summary>The prize, if the card is in the list of all prizes.</summary>
    [NotStored] public KX_SUPPLYBOX_FULL_ITEM_INFO finfo;

    /// <summary>The prize, if the card is in the visible row.</summary>
    [NotStored] public KX_SUPPLYBOX_ITEM_INFO ninfo;

    Routine? routine;
    UiRect? refreshImg;
    RewardLook look;
    Rarity rarity;

    public bool IsFlashing => routine is not null;

    public void Init(KX_SUPPLYBOX_FULL_ITEM_INFO info)
    {
        finfo = info;
        var isKnown = Show(info.item_id, info.item_type, info.item_count);
        itemImage.picture.Owner.SetActive(isKnown);
    }

    public void Init(KX_SUPPLYBOX_ITEM_INFO info, ushort type, int count, bool refreshCheck)
    {
        ninfo = info;
        if (Show(info.item_id, type, count) && refreshCheck)
            RefreshImageSetting(type);
    }

    /// <returns>Whether the table contains the prize.</returns>
    bool Show(int id, ushort type, int count)
    {
        itemName = RewardLook.Cell(CSVList.SupplyBox, id, "NAME") ?? "";
        if (itemName == "")
            return false;

        look = RewardLook.Of(CSVList.SupplyBox, id);
        BGColorSetting(type, itemName);
        quantityLeftText.Value = Numbers.Whole(count);
        return true;
    }

    public void BGColorSetting(ushort _itemType, string itemName)
    {
        // A prize that is missing from the full list has no type. Its card keeps the colour and the label that it had,
        // but the name gets the colour of a normal prize.
        Rarity? rarityOfType = _itemType switch
        {
            1 => Rarity.Top,
            2 => Rarity.Rare,
            3 => Rarity.Normal,
            _ => null,
        };
        rarity = rarityOfType ?? rarity;
        look.ShowOn(itemImage, rarity);
        if (rarityOfType is not null)
            Rows.ShowOnly(BoxBG, BoxBG.Length - _itemType);

        nameText.Value = RewardLook.Coloured(ItemLook.WithLocalTerm(itemName), rarityOfType ?? Rarity.Normal);
    }

    public void RefreshImageSetting(ushort _itemType)
    {
        routine?.Stop();
        refreshImg?.Owner.SetActive(false);
        refreshImg = refreshImage.ElementAtOrDefault(_itemType - 1) ?? refreshImg;
        routine = refreshImg is not null && Owner.IsShown ? StartRoutine(Flash(refreshImg)) : null;
    }

    IEnumerator Flash(UiRect image)
    {
        image.Owner.SetActive(true);
        for (var level = 255f; level > 0; level -= FadeSpeed * Clock.Delta)
        {
            image.Opacity = level / 255;
            yield return null;
        }

        EndFlash();
    }

    protected override void WhenDisabled()
    {
        if (IsFlashing)
            EndFlash();
    }

    void EndFlash()
    {
        routine = null;
        refreshImg!.Owner.SetActive(false);
        UIManager.instance.GetUI<Lobby_EventPageUI>(false)?.SupplyBoxRefreshChecker();
    }
}
