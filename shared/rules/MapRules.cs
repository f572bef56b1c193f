namespace Ironveil.Client;

/// <summary>Which maps the modes allow.</summary>
public static class MapRules
{
    /// <summary>The only map of the event mode.</summary>
    public const MAP_INDEX EventMap = MAP_INDEX.MAP_SNIPER_VALLEY;

    static readonly MAP_INDEX[] NotForTeamMatches =
    [
        MAP_INDEX.MAP_TOY, MAP_INDEX.MAP_REPAIRCENTER, MAP_INDEX.MAP_CARGOSHIP, MAP_INDEX.MAP_SNIPER_VALLEY,
    ];

    /// <summary>Maps that a host can't select for team and clan matches.</summary>
    static readonly MAP_INDEX[] NotSelectableForRounds =
    [
        MAP_INDEX.MAP_CARGOSHIP, MAP_INDEX.MAP_WAREHOUSE, MAP_INDEX.MAP_TOY, MAP_INDEX.MAP_SNIPER_VALLEY,
    ];

    /// <summary>Whether a room with this mode has to change the map for another one.</summary>
    public static bool MustReplace(EGameModeType mode, MAP_INDEX map) =>
        mode == EGameModeType.MODETYPE_TEAM && NotForTeamMatches.Contains(map);

    /// <summary>Whether the host of a room with this mode can select the map.</summary>
    public static bool IsSelectable(EGameModeType mode, MAP_INDEX map) => mode switch
    {
        EGameModeType.MODETYPE_SURVIVOR => map >= MAP_INDEX.MAP_SURVIVAL_DESERT,
        EGameModeType.MODETYPE_TEAM or EGameModeType.MODETYPE_CLAN =>
            !NotSelectableForRounds.Contains(map) && !MustReplace(mode, map),
        _ => true,
    };
}
