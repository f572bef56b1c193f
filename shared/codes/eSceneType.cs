namespace Ironveil.Client;

/// <summary>All scenes. The name of a member is also the name of the scene file. Members 3 to 18 are maps.</summary>
public enum eSceneType
{
    Title = 0,
    Lobby = 1,

    /// <summary>Never loaded.</summary>
    Ingame = 2,
    ffa_Desert = 3,
    Missle = 4,
    Shanghai = 5,
    Desertcamp = 6,
    Nervegas = 7,
    toytower = 8,
    ffa_shanghai = 9,
    ffa_RepairCenter = 10,
    ffa_cargoship = 11,
    ffa_warehouse = 12,
    Snipe_ValleySniper = 13,
    venezia = 14,
    survivor_desert = 15,
    survivor_missile_gas = 16,
    survivor_shanghai = 17,
    survivor_island = 18,

    /// <summary>Never loaded.</summary>
    Ingame_end = 19,
}
