using static Ironveil.Client.CSVManager;

namespace Ironveil.Client;

/// <summary>Lists what the items worn by a character would cost. It doesn't sell anything.</summary>
public sealed class Popup_RepurchaseButton : UIBase
{
    const int NameText = 1121;
    public const int PriceText = 1123;
    const int CashText = 1142;
    const int SpText = 1143;
    const int NoPriceText = 1162;

    public Transform content = null!;
    public item_Repurchase ScrollerItem = null!;

    /// <summary>Shown if the player wears nothing that has a price.</summary>
    public SceneObject emptyText = null!;

    /// <summary>The total SP.</summary>
    public Text Gold = null!;

    /// <summary>The total cash.</summary>
    public Text Cash = null!;

    [NotStored] public List<string> Codes = [];
    [NotStored] public List<int> GoldCost = [];
    [NotStored] public List<int> CashCost = [];

    static string? MoneyOf(string code) => ItemLook.Cell(CSVList.ItemsListInfo, code, "PRICE_TYPE");

    static int PriceOf(string code) => ToInt(ItemLook.Cell(CSVList.ItemsListInfo, code, "PRICE"));

    public void GetInfo(List<string> code)
    {
        List<int> Costs(string money) =>
            [.. Codes.Where(c => MoneyOf(c) == money).Select(c => Math.Max(0, PriceOf(c)))];

        Codes = [.. code];
        Rows.Show(content, ScrollerItem, Codes.SelectMany(LinesOf), (row, line) => row.GetmyInfo(line));
        emptyText.SetActive(Codes.Count == 0);
        GoldCost = Costs("S");
        CashCost = Costs("C");
        Gold.Value = Numbers.Whole(GoldCost.Sum());
        Cash.Value = Numbers.Whole(CashCost.Sum());
    }

    static object[][] LinesOf(string code)
    {
        var price = MoneyOf(code) switch
        {
            "S" => $"{GetLanguageText(SpText)} {Numbers.Whole(PriceOf(code))}",
            "C" => $"{GetLanguageText(CashText)} {Numbers.Whole(PriceOf(code))}",
            _ => "",
        };
        var name = ItemLook.Cell(CSVList.Equipitems, code, "NAME") ?? "";
        return
        [
            [GetLanguageText(NameText), name],
            [GetLanguageText(PriceText), price],
        ];
    }

    /// <summary>
    /// Whether the player can pay for each item. Otherwise a message says what is missing. This list sells nothing.
    /// </summary>
    [Unused]
    public bool AvailableBuy() => Codes.All(code =>
    {
        if (PriceOf(code) > 0)
            return Price.CanPay(PriceOf(code), MoneyOf(code) == "C");

        Price.Refuse(NoPriceText);
        return false;
    });

    public void Close() => OnClose();
}
