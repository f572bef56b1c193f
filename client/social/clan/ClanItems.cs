namespace Ironveil.Client;

// The rows of the clan window's lists, and the details of a clan.

/// <summary>A clan that is looking for members.</summary>
public record struct ClanRecuitItem
{
    public string clanName;
    public string clanMaster;
    public uint clanMemberCnt;

    /// <summary>The lowest rank that may join, from 0 to 4.</summary>
    public ushort limitGrade;

    /// <summary>0 if the master must approve new members, 1 if anybody may join.</summary>
    public ushort joinKind;
}

public struct ClanMemberKDAItem
{
    public string nickName;
    public uint kill;
    public uint death;
    public uint assist;

    public readonly float Rate => ((float)kill + assist) / Math.Max(death, 1);
}

public struct ClanRankingItem
{
    public string clanName;
    public string clanMaster;
    public uint clanMemberCnt;

    /// <summary>0 if unranked.</summary>
    public uint clanRank;
    [Unused] public int clanRankRising;
    public uint clanPoint;
    public uint clanWin;
    public uint clanLose;
}

public struct ClanApplyItem
{
    public string nickname;
    public ushort rank;

    /// <summary>As the number yyyymmdd.</summary>
    public int date;
    public int country;
}

/// <summary>A clan's introduction. The stats are for all time.</summary>
public struct ClanIntroduction
{
    public string clan_reg_date;
    public string clan_introduce;
    public uint clan_member_count;
    public uint all_win;
    public uint all_lose;
    public uint all_point;

    /// <summary>0 if unranked.</summary>
    public uint all_rank;
    public ushort clan_limit_grade;
    public ushort clan_join_kind;
}

/// <summary>The results of all matches of a clan.</summary>
public struct ClanFightRecord
{
    public uint total_rank;
    public uint total_all_count;
    public uint total_win_count;
    public uint total_lose_count;

    /// <summary>Kills per death.</summary>
    public float total_fkd;

    /// <summary>Assists per match.</summary>
    public float total_far;
}
