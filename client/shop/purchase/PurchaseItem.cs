namespace Ironveil.Client;

/// <summary>An item in the list of outfit items to buy, with a choice of its duration.</summary>
public sealed class PurchaseItem : Component
{
    public Text uiName = null!;
    public Text uiPrice = null!;
    public Text uiPeriod = null!;

    /// <summary>The buttons for the previous and the next option.</summary>
    public Button[] arrows = [];

    [NotStored] public Popup_PurchaseAll pop = null!;
    [NotStored] public CharacterShopItem item = null!;
    [NotStored] public int periodIdx;

    public int periodCnt => item.itemPeriods.Count;

    public void SetData(CharacterShopItem piece, Popup_PurchaseAll ui)
    {
        item = piece;
        pop = ui;
        periodIdx = 0;
        uiName.Value = item.itemName;
        ShowOption();
    }

    void ShowOption()
    {
        uiPrice.Value = $"{Price.Word(item.isCash)} {Numbers.Whole(item.itemPrices[periodIdx])}";
        uiPeriod.Value = ItemLook.Term(item.itemPeriods[periodIdx]);
        Rows.ShowArrows(arrows, periodIdx, periodCnt);
    }

    public void OnClick_Item() => pop.uiImage.Sprite = item.Picture;

    /// <param name="Idx">The direction; 1 selects the next option.</param>
    public void OnClick_Period(int Idx)
    {
        if (periodIdx + Idx < 0 || periodIdx + Idx >= periodCnt)
            return;

        periodIdx += Idx;
        ShowOption();
        pop.SetPrice();
    }

    public void OnClick_Minus() => pop.Remove(item);
}
