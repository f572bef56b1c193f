namespace Ironveil.Client;

/// <summary>
/// What the server sends for a row of the table BattlePassReward. For rows without rewards it sends nothing.
/// </summary>
public sealed class BattlePassInfo
{
    /// <summary>
    /// The states of a reward. With 0, it can be claimed by a player who has the rank and, if it is needed, the pass.
    /// The local server never sends -1.
    /// </summary>
    public const int Taken = 1, NeedsPass = -1;

    /// <summary>The number of the pass, from 1 to 5.</summary>
    public int type;
    [Unused] public int rank;

    /// <summary>The states of the five rewards in this row.</summary>
    public int[] rewards = [];

    /// <summary>1 if the player owns the pass.</summary>
    public int m_nIsPay;
}

/// <summary>One reward of the table BattlePassReward.</summary>
/// <param name="usePass">Whether it requires the pass.</param>
/// <param name="itemID">Not an item: "1" is the free track, "2" the track of the pass and "3" its best reward.</param>
public sealed record BattlePassItemInfo(string passName, int passNum, int rankNum, int expPoint, bool usePass,
    string itemName, string loadImageName, string itemID)
{
    public static List<BattlePassItemInfo> ReadRow(CSVRow row)
    {
        var rewards = new List<BattlePassItemInfo>();
        for (var i = 0; i < Number("ITEM_AMOUNT"); i++)
        {
            string Column(string name) => row[$"REWARD{i}_{name}"] ?? "";

            // The first reward is free. The third and fourth can be on either track, and the others need the pass.
            var usePass = i switch
            {
                0 => false,
                2 or 3 => Column("ITEMID") != "1",
                _ => true,
            };
            rewards.Add(new BattlePassItemInfo(
                row["PASSNAME"] ?? "", Number("PASSNUM"), Number("RANKNUM"), Number("EXPPOINT"), usePass,
                Column("ITEMNAME"), Column("IMAGENAME"), Column("ITEMID")));
        }

        return rewards;

        int Number(string column)
        {
            var number = row.GetInt(column);
            return number == int.MinValue ? 0 : number;
        }
    }

    /// <summary>Whether a promotion unlocks rewards.</summary>
    public static bool AreUnlockedBetween(int oldRank, int newRank) =>
        CSVManager.instance.GetCSV(CSVManager.CSVList.BattlePassReward).OrEmptyIfNull()
            .SelectMany(ReadRow).Any(reward => reward.rankNum > oldRank && reward.rankNum <= newRank);

    /// <summary>Whether this is the best reward of its pass. Only the fourth and fifth of a row can be that.</summary>
    /// <param name="number">Its position in the row, from 0.</param>
    public bool IsBest(int number) => number is 3 or 4 && itemID == "3";
}
