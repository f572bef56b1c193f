namespace Ironveil.Client;

/// <summary>What the server says of a row of the table BattlePassReward. Rows without rewards have none.</summary>
public sealed class BattlePassInfo
{
    /// <summary>States of a reward; any other one is still to be had.</summary>
    public const int Taken = 1, NeedsPass = -1;

    /// <summary>The pass, 1 to 5.</summary>
    public int type;
    public int rank;

    /// <summary>The states of the row's five rewards.</summary>
    public int[] rewards = [];

    /// <summary>1 when the player owns the pass.</summary>
    public int m_nIsPay;
}

/// <summary>One reward of the table BattlePassReward.</summary>
/// <param name="usePass">Only for who owns the pass.</param>
/// <param name="itemID">No item, but "1" for the free track, "2" for that of the pass and "3" for its best reward.</param>
public sealed record BattlePassItemInfo(string passName, int passNum, int rankNum, int expPoint, bool usePass, string itemName, string loadImageName, string itemID)
{
    public static List<BattlePassItemInfo> ReadRow(CSVRow row)
    {
        int Number(string column) => row.GetInt(column) is not int.MinValue and var number ? number : 0;

        return
        [
            .. Enumerable.Range(0, Math.Max(0, Number("ITEM_AMOUNT"))).Select(j =>
            {
                string Column(string name) => row[$"REWARD{j}_{name}"] ?? "";

                var usePass = j switch { 0 => false, 2 or 3 => Column("ITEMID") != "1", _ => true };
                return new BattlePassItemInfo(
                    row["PASSNAME"] ?? "", Number("PASSNUM"), Number("RANKNUM"), Number("EXPPOINT"), usePass, Column("ITEMNAME"), Column("IMAGENAME"), Column("ITEMID"));
            }),
        ];
    }

    /// <param name="number">Its place in the row.</param>
    public bool IsBest(int number) => number is 3 or 4 && itemID == "3";
}
