using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The modes and maps that can be played, and the start value of the match clock.</summary>
public static class RoomRules
{
    /// <summary>The longest room name and password, in characters.</summary>
    public const int MaxNameLength = 60, MaxPasswordLength = 32;

    public static readonly MAP_INDEX[] SurvivalMaps =
    [
        MAP_INDEX.MAP_SURVIVAL_DESERT, MAP_INDEX.MAP_SURVIVAL_MISSILE_GAS, MAP_INDEX.MAP_SURVIVAL_SHANGHA,
        MAP_INDEX.MAP_SURVIVAL_ISLAND,
    ];

    /// <summary>
    /// The modes that rooms of a channel can have. Practice is not among them: a practice room is created as one and
    /// stays one.
    /// </summary>
    public static bool IsOffered(EGameModeType mode, Channel channel)
    {
        if (channel.Type == Channel.ForClans)
            return mode == EGameModeType.MODETYPE_CLAN;

        return GameModes.ForRooms.Contains(mode) || mode == EGameModeType.MODETYPE_SURVIVOR;
    }

    /// <summary>Only the large maps have the locations that survival needs.</summary>
    public static bool IsPlayable(EGameModeType mode, byte map) =>
        mode != EGameModeType.MODETYPE_SURVIVOR || SurvivalMaps.Contains((MAP_INDEX)map);

    /// <summary>
    /// The maps from which a bot chooses when it hosts a room. The large maps are only for survival.
    /// </summary>
    public static MAP_INDEX[] MapsFor(EGameModeType mode) => mode switch
    {
        EGameModeType.MODETYPE_SURVIVOR => SurvivalMaps,
        EGameModeType.MODETYPE_EVENT => [MapRules.EventMap],
        _ => [.. Enum.GetValues<MAP_INDEX>().Except(SurvivalMaps).Where(map => MapRules.IsSelectable(mode, map))],
    };

    /// <summary>
    /// The start value of the clock in seconds. At 0 the match or the round ends, but survival continues until one
    /// player is left.
    /// </summary>
    public static int Duration(EGameModeType mode) => mode switch
    {
        EGameModeType.MODETYPE_SURVIVOR => SurvivalRules.SafeTime,
        _ when mode.HasRounds() => 210,
        _ => 600,
    };
}
