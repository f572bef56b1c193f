using System.Globalization;
using static Ironveil.Client.CSVManager;

namespace Ironveil.Client;

// What the player is trying on.
public sealed partial class CharacterShopUI
{
    /// <summary>The codes of the items that the character wears, in the order in which they were put on.</summary>
    [NotStored] public List<string> selectedItemList = [];

    /// <summary>
    /// The items that were worn when the tab was opened and haven't been clicked since. Buying the whole outfit
    /// leaves them out.
    /// </summary>
    [NotStored] public List<string> baseEquitList = [];

    /// <summary>All items that were worn when the tab was opened.</summary>
    [NotStored] public List<string> ResetRestore = [];

    /// <summary>The model of the player's selected character.</summary>
    [NotStored] public string MainCharacterName = "";

    // The effects of the outfit.
    public SceneObject equipStats = null!;
    public Text uiSpeed = null!;
    public Text uiPoint = null!;
    public Text uiHeadshot = null!;
    public Text uiUpperBody = null!;
    public Text uiLowerBody = null!;

    // The price of the outfit.
    public Text uiSPPrice = null!;

    /// <summary>Always 0, because nothing in the shop costs clan points.</summary>
    public Text uiClanPrice = null!;
    public Text uiCashPrice = null!;
    public Button allBuyButton = null!;

    /// <summary>The code of the character being tried on; empty for none.</summary>
    public string SelectedCharacter { get; private set; } = "";

    void BeginOutfit()
    {
        equipStats.SetActive(false);
        SelectedCharacter = "";
        ResetRestore.Clear();
        if (User.MainCharacter is { } character)
        {
            MainCharacterName = CSVManager.instance.GetStringItem(CSVList.Force, "DEFINEID",
                character.army, "FORCENAME") ?? "";
            foreach (var serial in character.equip_status)
            {
                if (serial != 0 && User.kx_item.TryGetValue(unchecked((int)serial), out var worn))
                    ResetRestore.Add(worn.itemcode);
            }
        }

        RestoreOutfit();
        SetEquipInfo();
        SetPrice();
    }

    void RestoreOutfit()
    {
        selectedItemList = [.. ResetRestore];
        baseEquitList = [.. ResetRestore];
    }

    /// <summary>Puts a character or an item on, or takes it off again.</summary>
    /// <param name="isBuy">If set, an item that is already worn stays on.</param>
    public void SelectItem(string code, bool isCharacter, bool isBuy)
    {
        if (isCharacter)
            TryCharacter(code, isBuy);
        else
            TryPiece(code, isBuy);

        RefreshItems();
        SetEquipInfo();
        SetPrice();
    }

    void TryCharacter(string code, bool staysOn)
    {
        SelectedCharacter = code == SelectedCharacter && !staysOn ? "" : code;
        // When a character is taken off, there is no name, and its model stays.
        ShowModel(ItemLook.Cell(CSVList.CharacterShopList, SelectedCharacter, "NAME"));
        // A new model starts with the player's own clothes, so put the outfit on again.
        EquipManager.SetLobbyCloth([.. selectedItemList]);
    }

    void TryPiece(string code, bool staysOn)
    {
        var wasOn = selectedItemList.Contains(code);
        selectedItemList.RemoveAll(other => ShareSlot(code, other));
        if (code.Length > 0 && (!wasOn || staysOn))
            selectedItemList.Add(code);

        baseEquitList.Remove(code);
        EquipManager.SetLobbyCloth([.. selectedItemList]);
    }

    /// <summary>Whether two items can't be worn together.</summary>
    static bool ShareSlot(string code, string other)
    {
        var kind = ItemLook.CostumeKind(code);
        var otherKind = ItemLook.CostumeKind(other);
        return kind == otherKind
            || (kind == equipType.Foot && CharacterShopItem.CoversFeet(other))
            || (otherKind == equipType.Foot && CharacterShopItem.CoversFeet(code));
    }

    static void ShowModel(string? name)
    {
        if (!name.IsEmpty())
            Screens.GetUI<Lobby_MainUI>(false)?.SpawnCharacter(
                name, DestroyCheck: true, profileCheck: false, weaponCode: "", itemCode: null);
    }

    /// <summary>
    /// Shows the player's own character in its own clothes again. The card of a character that was tried on stays
    /// highlighted.
    /// </summary>
    public void OnClick_Reset()
    {
        RestoreOutfit();
        ShowModel(MainCharacterName);
        // Without an item, this only dresses the character and updates the tab.
        SelectItem(code: "", isCharacter: false, isBuy: false);
    }

    public void OnClick_AllBuy()
    {
        if (selectedItemList.Count > 0)
            Screens.Open<Popup_PurchaseAll>();
    }

    public void OnClcik_EquipInfo() => equipStats.SetActive(!equipStats.Active);

    void SetEquipInfo()
    {
        float Sum(string column, params equipType[] kinds) => selectedItemList
            .Where(code => kinds.Length == 0 || kinds.Contains(ItemLook.CostumeKind(code)))
            .Select(code => ToFloat(ItemLook.Cell(CSVList.Equipitems, code, column)))
            .Where(value => !float.IsNaN(value))
            .Sum();
        static string Tenths(float value) => value.ToString("F1", CultureInfo.InvariantCulture);

        allBuyButton.Interactable = selectedItemList.Count > 0;
        var speed = MathF.Round(Sum("SPEED"), 1);
        uiSpeed.Value = (speed < 0 ? "- " : "+ ") + Tenths(MathF.Abs(speed));
        uiPoint.Value = $"+ {Tenths(Sum("ADD_POINT_2"))} %";
        uiHeadshot.Value = $"+ {Tenths(Sum("PROTECT_HEAD_2", equipType.Head, equipType.Face))} %";
        uiUpperBody.Value = $"+ {Tenths(Sum("PROTECT_UPPERBODY_2", equipType.Chest))} %";
        uiLowerBody.Value = $"+ {Tenths(Sum("PROTECT_LEGS_2", equipType.Leg, equipType.Foot))} %";
    }

    /// <summary>Adds up the first price of each item that the player would buy with the outfit.</summary>
    void SetPrice()
    {
        var items = Shop.GetSelectedItem();
        string Total(bool isCash) =>
            Numbers.Grouped(items.Where(item => item.isCash == isCash).Sum(item => item.itemPrices[0]));

        uiSPPrice.Value = Total(isCash: false);
        uiClanPrice.Value = Numbers.Grouped(0);
        uiCashPrice.Value = Total(isCash: true);
    }
}
