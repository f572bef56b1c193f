namespace Ironveil.Client;

/// <summary>The game modes for the filter of the room list.</summary>
public enum FILTER_GAMEMODE
{
    DEATHMATCH = 0,
    TEAMMATCH = 1,
    PRACTICE = 7,
    TEAMDEATHMATCH = 9,
    ALL = 10,
    SNIPER = 14,
    EVENT = 30,
    SURVIVOR = 31,
}

/// <summary>The state of a room for the filter of the room list.</summary>
public enum FILTER_STATE
{
    ALL = 0,
    WAITING = 1,
    PLAYING = 2,
    LOADING = 3,
}

/// <summary>Whether a running match can still be joined.</summary>
public enum FILTER_INTRUSION
{
    ALL = 0,
    POSSIBLE = 1,
    IMPOSSIBLE = 2,
}
