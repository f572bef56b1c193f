/*
 * Turns the SupplyBox table into rows when it opens, weighting each prize by its stock and
 * colouring it by its rating.
 */
namespace Ironveil.Client;

/// <summary>The odds of the supply box: the share of each prize in a full box.</summary>
public sealed class Popup_PercentagePage : UIBase
{
    public Transform list = null!;
    public OddsRow row = null!;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        var prizes = CSVManager.instance
            .GetCSV(CSVManager.CSVList.SupplyBox)
            .OrEmptyIfNull()
            .Where(r => !r.IsBlank)
            .ToArray();
        // Each STOCK is divided by this sum, so it must be complete before the first row is shown:
        // stocks of 5, 15 and 20 give 40, and the first prize gets "12.5 %".
        var total = prizes.Sum(prize => prize.GetInt("STOCK"));
        Rows.Show(list, row, prizes, (item, prize) =>
        {
            var odds = OddsRow.Percent(prize.GetInt("STOCK"), total);
            item.Show(new OddsRow.Line(ItemLook.WithLocalTerm(prize["NAME"]!), odds, RarityOf(prize)));
        });
    }

    static Rarity RarityOf(CSVRow prize) => prize["RATING"] switch
    {
        "U" => Rarity.Top,
        "R" => Rarity.Rare,
        _ => Rarity.Normal,
    };

    public void OnClick_Close() => OnClose();
}
