namespace Ironveil.Client;

/// <summary>The odds of all capsule machines, from the table that the server also uses.</summary>
public sealed class DrawProbabilityUI : UIBase
{
    const int DrawText = 5605;
    const int ShakeText = 5606;

    /// <summary>The odds of a draw from cash machines.</summary>
    public Transform cashCapsuleNTr = null!;

    /// <summary>The odds of a draw from SP machines.</summary>
    public Transform spCapsuleNTr = null!;

    /// <summary>The odds of a shake in cash machines, beside those of a draw.</summary>
    public Transform cashCapsulePTr = null!;

    /// <summary>The odds of a shake in SP machines, beside those of a draw.</summary>
    public Transform spCapsulePTr = null!;
    public OddsRow row = null!;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        List(cashCapsuleNTr, takesCash: true, isShake: false);
        List(cashCapsulePTr, takesCash: true, isShake: true);
        List(spCapsuleNTr, takesCash: false, isShake: false);
        List(spCapsulePTr, takesCash: false, isShake: true);
    }

    void List(Transform list, bool takesCash, bool isShake)
    {
        var machines = CSVManager.instance
            .GetCSV(CSVManager.CSVList.CapsuleShopList)
            .OrEmptyIfNull()
            .Where(r => !r.IsBlank)
            .GroupBy(r => r.GetInt("MACHIN_NO"))
            .Where(machine => CapsuleRules.TakesCash(machine.Key) == takesCash);
        var lines = machines.SelectMany(machine => LinesOf(machine, isShake));
        // The odds of a shake are beside those of a draw, which already have the names.
        Rows.Show(list, row, lines, (item, line) => item.Show(isShake ? line with { Name = "" } : line));
    }

    /// <summary>The first row of each machine contains its name.</summary>
    static IEnumerable<OddsRow.Line> LinesOf(IEnumerable<CSVRow> machine, bool isShake)
    {
        var column = isShake ? "SHAKE_ODDS" : "DRAW_ODDS";
        var total = machine.Sum(r => r.GetInt(column));
        var heading = GetLanguageText(isShake ? ShakeText : DrawText);
        yield return new OddsRow.Line(machine.First()["NAME"]!, heading, IsHeading: true);
        foreach (var prize in machine.Skip(1))
        {
            var isWeapon = ItemRules.IsWeapon(prize["ITEMCODE"]);
            var days = prize.GetInt("PERIOD");
            var name = CapsulePrize.WithoutEnding(prize["NAME"]!);
            // Without a period, a weapon is permanent, and a consumable is a single piece.
            if (days > 0)
                name += $" ({ItemLook.Term(days)})";
            else if (isWeapon)
                name += $" ({ItemLook.Term(ItemRules.Permanent)})";

            var odds = OddsRow.Percent(prize.GetInt(column), total);
            yield return new OddsRow.Line(name, odds, CapsulePrize.RarityOf(isWeapon, days));
        }
    }

    public void OnClick_Close() => OnClose();
}
