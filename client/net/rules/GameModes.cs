namespace Ironveil.Client;

/// <summary>What the modes of <see cref="EGameModeType"/> have in common, and who stands against whom.</summary>
public static class GameModes
{
    /// <summary>From this slot on, members only watch in rooms that have spectators.</summary>
    public const byte FirstSpectatorSlot = 12;

    /// <summary>Everybody plays alone.</summary>
    public static bool IsIndividual(this EGameModeType mode) =>
        mode is EGameModeType.MODETYPE_SINGLE or EGameModeType.MODETYPE_SURVIVOR || mode.IsPractice();

    /// <summary>Red against blue in rounds: the dead come back with the next one.</summary>
    public static bool HasRounds(this EGameModeType mode) =>
        mode is EGameModeType.MODETYPE_TEAM or EGameModeType.MODETYPE_CLAN or EGameModeType.MODETYPE_SNIPER;

    /// <summary>Red against blue: each kill gives the team points.</summary>
    public static bool HasPoints(this EGameModeType mode) => mode is EGameModeType.MODETYPE_TEAMSLAYER or EGameModeType.MODETYPE_EVENT;

    /// <summary>Red against blue.</summary>
    public static bool HasTeams(this EGameModeType mode) => mode.HasRounds() || mode.HasPoints();

    /// <summary>Against dummies, without a match server.</summary>
    public static bool IsPractice(this EGameModeType mode) => mode is EGameModeType.MODETYPE_TRAINING or EGameModeType.MODETYPE_TUTORIAL;

    /// <summary>Blue for red, and red for everybody else.</summary>
    public static eTEAMFLAG OtherTeam(this eTEAMFLAG team) => team == eTEAMFLAG.REDTEAM ? eTEAMFLAG.BLUETEAM : eTEAMFLAG.REDTEAM;

    /// <summary>The team that a slot of the room belongs to, where there are teams.</summary>
    public static eTEAMFLAG TeamOfSlot(byte pos) => (pos & 1) == 1 ? eTEAMFLAG.BLUETEAM : eTEAMFLAG.REDTEAM;
}
