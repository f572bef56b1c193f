namespace Ironveil.Client;

public enum ERR_CLAN_CREATE_CODE
{
    CLAN_CREATE_SUCCESS = 0,
    ERR_CLAN_CREATE_USERRANK = -1,
    ERR_CLAN_CREATE_SP = -2,
    ERR_CLAN_CREATE_NAMESIZE = -3,
    ERR_CLAN_CREATE_OVERLAP = -4,
    ERR_CLAN_CREATE_SPECIALCHAR = -5,
}

public enum ERR_CLAN_JOIN_CODE
{
    CLAN_JOIN_SUCCESS = 0,

    /// <summary>The player has applied to too many clans.</summary>
    ERR_CLAN_JOIN_LIMITCOUNT = -1,
    ERR_CLAN_JOIN_MEMBERCOUNT = -2,
    ERR_CLAN_JOIN_OVERLAPJOIN = -3,
    ERR_CLAN_JOIN_LIMITGRADE = -4,
}

/// <summary>The subject of a clan message.</summary>
public enum REWARD_REASON : ushort
{
    RR_JOIN_NOTICE = 138,
    RR_QUIT_NOTICE = 139,

    /// <summary>The clan no longer exists.</summary>
    RR_CLOSE_NOTICE = 140,
    RR_KICK_NOTICE = 141,
    RR_CHANGEGRADE_NOTICE = 142,

    /// <summary>In spite of its name, the clan has rejected the player's application.</summary>
    RR_CLANCLOSE_NOTICE = 143,
}
