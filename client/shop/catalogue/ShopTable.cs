namespace Ironveil.Client;

/// <summary>Converts the shop's tables to entries.</summary>
public static class ShopTable
{
    /// <summary>
    /// The rows that are for sale. The last row is left out, because it only comes from the final line break.
    /// </summary>
    public static IEnumerable<CSVRow> ShownRows(CSVManager.CSVList table) =>
        CSVManager.instance.GetCSV(table).OrEmptyIfNull().SkipLast(1).Where(row => row["EXPOSURE"] != "0");

    /// <summary>Consecutive rows with the same code are the options of one entry.</summary>
    public static void Add<T>(List<T> entries, T? entry) where T : ShopItem
    {
        if (entry is null)
            return;

        if (entries.Count > 0 && entries[^1].itemCode == entry.itemCode)
            entries[^1].AddOption(entry);
        else
            entries.Add(entry);
    }
}
