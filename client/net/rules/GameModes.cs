namespace Ironveil.Client;

/// <summary>Properties of the modes in <see cref="EGameModeType"/>, and the teams.</summary>
public static class GameModes
{
    /// <summary>The number of slots in the largest rooms.</summary>
    public const byte MaxRoomSize = 16;

    /// <summary>The first spectator slot in rooms that have spectators.</summary>
    public const byte FirstSpectatorSlot = 12;

    /// <summary>Whether the mode has no teams.</summary>
    public static bool IsIndividual(this EGameModeType mode) =>
        mode is EGameModeType.MODETYPE_SINGLE or EGameModeType.MODETYPE_SURVIVOR || mode.IsPractice();

    /// <summary>Whether red plays against blue in rounds. Dead players return in the next round.</summary>
    public static bool HasRounds(this EGameModeType mode) =>
        mode is EGameModeType.MODETYPE_TEAM or EGameModeType.MODETYPE_CLAN or EGameModeType.MODETYPE_SNIPER;

    /// <summary>Whether red plays against blue for points, which a team gets for each kill.</summary>
    public static bool HasPoints(this EGameModeType mode) =>
        mode is EGameModeType.MODETYPE_TEAMSLAYER or EGameModeType.MODETYPE_EVENT;

    /// <summary>Whether red plays against blue.</summary>
    public static bool HasTeams(this EGameModeType mode) => mode.HasRounds() || mode.HasPoints();

    /// <summary>Whether the opponents are dummies. There is no match server then.</summary>
    public static bool IsPractice(this EGameModeType mode) =>
        mode is EGameModeType.MODETYPE_TRAINING or EGameModeType.MODETYPE_TUTORIAL;

    /// <summary>Returns blue for red, and red for everything else.</summary>
    public static eTEAMFLAG OtherTeam(this eTEAMFLAG team) =>
        team == eTEAMFLAG.REDTEAM ? eTEAMFLAG.BLUETEAM : eTEAMFLAG.REDTEAM;

    /// <summary>The team of a slot, in modes with teams.</summary>
    public static eTEAMFLAG TeamOfSlot(byte pos) => (pos & 1) == 1 ? eTEAMFLAG.BLUETEAM : eTEAMFLAG.REDTEAM;
}
