namespace Ironveil.Client;

/// <summary>One row of a ranking. Values that this kind of ranking doesn't use are 0.</summary>
public struct RankingData()
{
    /// <summary>The place, starting at 1; 0 for none.</summary>
    public int ranking;

    /// <summary>The player's rank, which is shown as a badge.</summary>
    public int rank;
    public string nickName = "";
    public string clanName = "";
    public float winRate;
    public float kda;
    public int point;
    public int headshot;
    public int win;
    public int lose;
    public int assist;
    public int country;
    public int survivor_point;
}
