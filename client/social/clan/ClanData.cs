namespace Ironveil.Client;

/// <summary>The player's own clan.</summary>
public class ClanData
{
    public string clan_name = "";
    public string clan_master_name = "";
    public uint clan_member_count;
    [Unused] public string clan_regdate = "";

    /// <summary>The number of matches.</summary>
    public uint clan_total_count;
    public uint clan_win_count;
    public uint clan_lose_count;
    public uint clan_clanpoint;

    /// <summary>0 if unranked.</summary>
    public uint clan_rank;

    /// <summary>The change of the rank. Nothing shows it.</summary>
    [Unused] public int clan_rankrising;

    /// <summary>Which of the five minimum ranks new members need. <see cref="ClanTexts"/> has their names.</summary>
    public ushort clan_limit_grade;

    /// <summary>0 if the master must approve new members, 1 if anybody may join.</summary>
    public ushort clan_joinkind;

    /// <summary>The notice of the clan; "0" for none.</summary>
    public string clan_topic = "";
    public string clan_mark = "";
    [Unused] public ushort clan_memberlist_total_count;
    [Unused] public ushort clan_memberlist_login_count;

    /// <summary>The number of rows on the last received page of the list.</summary>
    public ushort clan_obj_list_count;

    /// <summary>All members received so far, by nickname.</summary>
    public readonly Dictionary<string, ClanMemberItem> clan_member = [];

    /// <summary>Called when the player has no clan or a new one.</summary>
    public void Reset() => Util.ReplaceFields(this, new ClanData());
}

/// <summary>One member of a clan.</summary>
public struct ClanMemberItem
{
    public string nickName;

    /// <summary>The page of the member list that contains the member.</summary>
    public ushort index;
    [Unused] public ushort serverID;

    /// <summary>0 if offline.</summary>
    public ushort channelID;
    [Unused] public ushort roomID;
    public ushort rank;

    /// <summary>A <see cref="GradeInClan"/>.</summary>
    public short gradeInClan;
    public int country;
}
