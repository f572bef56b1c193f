using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What can be played, and with how many.</summary>
public static class RoomRules
{
    /// <summary>Letters of a room's name and of its password.</summary>
    public const int LongestName = 60, LongestPassword = 32;

    /// <summary>Modes that a room of a channel can have. Practice needs a room of its own.</summary>
    public static bool IsOffered(EGameModeType mode, Channel channel) =>
        channel.Type == Channel.ForClans ? mode == EGameModeType.MODETYPE_CLAN
            : mode is EGameModeType.MODETYPE_SINGLE or EGameModeType.MODETYPE_TEAM or EGameModeType.MODETYPE_SNIPER or EGameModeType.MODETYPE_SURVIVOR || mode.HasPoints();

    public static readonly MAP_INDEX[] SurvivalMaps =
        [MAP_INDEX.MAP_SURVIVAL_DESERT, MAP_INDEX.MAP_SURVIVAL_MISSILE_GAS, MAP_INDEX.MAP_SURVIVAL_SHANGHA, MAP_INDEX.MAP_SURVIVAL_ISLAND];

    /// <summary>Only the wide maps have the places that survival needs.</summary>
    public static bool Fits(EGameModeType mode, byte map) => mode != EGameModeType.MODETYPE_SURVIVOR || SurvivalMaps.Contains((MAP_INDEX)map);

    /// <summary>How long a match or one of its rounds lasts, in seconds.</summary>
    public static int Duration(EGameModeType mode) => mode switch
    {
        EGameModeType.MODETYPE_SURVIVOR => SurvivalRules.SafeTime,
        _ when mode.HasRounds() => 210,
        _ => 600,
    };
}
