namespace Ironveil.Client;

// Rows of the clan window's lists, and what the server tells of one clan. All are values.

/// <summary>A clan that looks for members.</summary>
public record struct ClanRecuitItem
{
    public string clanName;
    public string clanMaster;
    public uint clanMemberCnt;

    /// <summary>The lowest rank that may join, 0 to 4.</summary>
    public ushort limitGrade;

    /// <summary>0 when the master has to agree, 1 when everybody may join.</summary>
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

    /// <summary>0 for unranked.</summary>
    public uint clanRank;
    public int clanRankRising;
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

/// <summary>A clan as it presents itself to others. The figures are those of all time.</summary>
public struct ClanIntroduction
{
    public string clan_reg_date;
    public string clan_introduce;
    public uint clan_member_count;
    public uint all_win;
    public uint all_lose;
    public uint all_point;

    /// <summary>0 for unranked.</summary>
    public uint all_rank;
    public ushort clan_limit_grade;
    public ushort clan_join_kind;
}

/// <summary>What a clan has done in all its matches.</summary>
public struct ClanFightRecord
{
    public uint total_rank;
    public uint total_all_count;
    public uint total_win_count;
    public uint total_lose_count;

    /// <summary>Kills for each death.</summary>
    public float total_fkd;

    /// <summary>Rate of assists.</summary>
    public float total_far;
}
