using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What can be played, and with how many.</summary>
public static class RoomRules
{
    /// <summary>Letters of a room's name and of its password.</summary>
    public const int LongestName = 60, LongestPassword = 32;

    static readonly byte[] Kills = [5, 10, 15, 20, 25, 30];
    static readonly byte[] Rounds = [5, 6, 7, 8, 9, 10];
    static readonly byte[] Points = [100, 150, 200];
    static readonly byte[] Dummies = [5, 10, 15, 20, 25, 201];
    static readonly byte[] Nothing = [0];

    /// <summary>Modes that a room of a channel can have. Practice needs a room of its own.</summary>
    public static bool IsOffered(EGameModeType mode, Channel channel) =>
        channel.Type == Channel.ForClans ? mode == EGameModeType.MODETYPE_CLAN
            : mode is EGameModeType.MODETYPE_SINGLE or EGameModeType.MODETYPE_TEAM or EGameModeType.MODETYPE_SNIPER or EGameModeType.MODETYPE_SURVIVOR || mode.HasPoints();

    /// <summary>What the host may ask of the winner; the first is the mode's own.</summary>
    public static byte[] Conditions(EGameModeType mode) => mode switch
    {
        EGameModeType.MODETYPE_SINGLE => Kills,
        EGameModeType.MODETYPE_TRAINING => Dummies,
        _ when mode.HasRounds() => Rounds,
        _ when mode.HasPoints() => Points,
        _ => Nothing,
    };

    public static readonly MAP_INDEX[] SurvivalMaps =
        [MAP_INDEX.MAP_SURVIVAL_DESERT, MAP_INDEX.MAP_SURVIVAL_MISSILE_GAS, MAP_INDEX.MAP_SURVIVAL_SHANGHA, MAP_INDEX.MAP_SURVIVAL_ISLAND];

    /// <summary>Only the wide maps have the places that survival needs.</summary>
    public static bool Fits(EGameModeType mode, byte map) => mode != EGameModeType.MODETYPE_SURVIVOR || SurvivalMaps.Contains((MAP_INDEX)map);

    /// <summary>Red stands against blue.</summary>
    public static bool HasTeams(EGameModeType mode) => mode.HasRounds() || mode.HasPoints();

    /// <summary>How long a match or one of its rounds lasts, in seconds.</summary>
    public static int Duration(EGameModeType mode) => mode switch
    {
        EGameModeType.MODETYPE_SURVIVOR => SurvivalRules.SafeTime,
        _ when mode.HasRounds() => 210,
        _ => 600,
    };
}
