namespace Ironveil.Client;

/// <summary>The player's own clan.</summary>
public class ClanData
{
    public string clan_name = "";
    public string clan_master_name = "";
    public uint clan_member_count;
    public string clan_regdate = "";

    /// <summary>Games.</summary>
    public uint clan_total_count;
    public uint clan_win_count;
    public uint clan_lose_count;
    public uint clan_clanpoint;

    /// <summary>0 for unranked.</summary>
    public uint clan_rank;
    public int clan_rankrising;

    /// <summary>The lowest rank that may join, 0 to 4.</summary>
    public ushort clan_limit_grade;
    public ushort clan_joinkind;

    /// <summary>The clan's notice; "0" for none.</summary>
    public string clan_topic = "";
    public string clan_mark = "";
    public ushort clan_memberlist_total_count;
    public ushort clan_memberlist_login_count;

    /// <summary>Rows of the list page received last.</summary>
    public ushort clan_obj_list_count;

    /// <summary>Every member heard of, by nickname.</summary>
    public readonly Dictionary<string, ClanMemberItem> clan_member = [];

    /// <summary>The player is in no clan.</summary>
    public void Reset()
    {
        clan_name = clan_master_name = clan_regdate = clan_topic = clan_mark = "";
        clan_member_count = clan_total_count = clan_win_count = clan_lose_count = clan_clanpoint = clan_rank = 0;
        clan_limit_grade = clan_joinkind = 0;
        clan_rankrising = 0;
    }
}

/// <summary>One member of a clan. A value.</summary>
public struct ClanMemberItem
{
    public string nickName;

    /// <summary>Page of the member list on which the member came.</summary>
    public ushort index;
    public ushort serverID;

    /// <summary>0 for not connected.</summary>
    public ushort channelID;
    public ushort roomID;
    public ushort rank;

    /// <summary>A <see cref="GradeInClan"/>.</summary>
    public short gradeInClan;
    public int country;
}
