namespace Ironveil.Tools;

static class TablesBench
{
    /// <summary>Looking up a value in a table again and again, compared with a dictionary of the same keys.</summary>
    public static void Run()
    {
        const CSVManager.CSVList Weapons = CSVManager.CSVList.Weapon;
        CSVManager.instance.ReadAllCsv();
        var codes = CSVManager.instance.GetCSV(Weapons)!.Where(r => !r.IsBlank).Select(r => r["ITEMCODE"]!).ToArray();
        var names = codes.ToDictionary(c => c, c => CSVManager.instance.GetStringItem(Weapons, "ITEMCODE", c, "NAME")!);
        var length = 0L;

        void AskTable()
        {
            for (var i = 0; i < 100000; i++)
                length += CSVManager.instance.GetStringItem(Weapons, "ITEMCODE",
                    codes[i % codes.Length], "NAME")!.Length;
        }

        void AskDictionary()
        {
            for (var i = 0; i < 100000; i++)
                length += names[codes[i % codes.Length]].Length;
        }

        // Wait until the runtime has fully optimised both.
        Median(200, AskTable);
        Median(200, AskDictionary);
        Print("tables", Median(101, AskTable) / Median(101, AskDictionary), "x", limit: 2);
        GC.KeepAlive(length);
    }
}
