namespace Ironveil.Client;

/// <summary>Identity and statistics of a player as shown in a profile. Rates are percentages.</summary>
public sealed record ProfileStats
{
    public string userNick = "";

    /// <summary>The rank.</summary>
    public byte byteClass;
    public int nMain_Emblem;
    public int nMain_Title;
    public int nTotalWin;
    public int nTotalLose;
    public byte byteWinRate;
    public float KillPerDeath;

    /// <summary>The percentage of hits to the head or chest.</summary>
    public byte byteCorrectShotRate;
    public byte byteAliveRate;
    public int nTotalAssist;

    /// <summary>Replaces the number of assists if a message contains it.</summary>
    public float? fAssistPerRound;
    public uint dwTotalHeadShot_Kill;
    public uint dwTotalFriend_Kill;
    public uint wTotalSuccess_Mission;

    /// <summary>The player's description of themselves.</summary>
    public string strUserProfile = "";

    /// <summary>Computes the rates from the counted values.</summary>
    public void SetRates(int kill, int death, uint hit, uint headchest_hit, uint total_survival_round, uint total_round)
    {
        var rates = PlayerRates.Of(nTotalWin, nTotalLose, kill, death, hit, headchest_hit,
            total_round, total_survival_round);
        byteWinRate = rates.Wins;
        KillPerDeath = rates.KillsPerDeath;
        byteCorrectShotRate = rates.GoodHits;
        byteAliveRate = rates.Survived;
    }

    /// <summary>The ten texts on the first page.</summary>
    public string[] Texts() =>
    [
        Numbers.Whole(nTotalWin), Numbers.Percent(byteWinRate), Numbers.GroupedDecimal(KillPerDeath),
        Numbers.Whole(wTotalSuccess_Mission), Numbers.Percent(byteCorrectShotRate), Numbers.Percent(byteAliveRate),
        Numbers.Whole(dwTotalHeadShot_Kill), Numbers.Whole(dwTotalFriend_Kill), Numbers.Whole(nTotalLose),
        fAssistPerRound is { } rate ? Numbers.GroupedDecimal(rate) : Numbers.Whole(nTotalAssist),
    ];
}

/// <summary>A player's results in clan matches. Rates are rounded down.</summary>
public readonly record struct ClanRecord(int clan_win, int clan_lose, int clan_kill, int clan_death, int clan_assist,
    int clan_hit, int clan_headchest_hit, int clan_headshot_kill,
    int clan_match_count)
{
    public float clan_win_rate => Share(clan_win * 100L, (long)clan_win + clan_lose);

    public float clan_correct_rate => Share(clan_headchest_hit * 100L, clan_hit);

    public float clan_fkd => clan_death == 0 ? clan_kill : Share(clan_kill, clan_death);

    static long Share(long part, long whole) => whole == 0 ? 0 : part / whole;
}

/// <summary>The results on a member's card, with rates computed by the server.</summary>
/// <param name="fkd">Kills per death.</param>
/// <param name="far">Assists per round.</param>
public readonly record struct ClanCard(uint win_count, uint lose_count, uint headshot_count, sbyte win_rate,
    sbyte correct_rate, float fkd, float far);
