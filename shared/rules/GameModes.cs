using static Ironveil.Client.EGameModeType;

namespace Ironveil.Client;

/// <summary>The modes that can be played, and the teams.</summary>
public static class GameModes
{
    /// <summary>The number of slots in the largest rooms.</summary>
    public const byte MaxRoomSize = 16;

    /// <summary>The first spectator slot in rooms that have spectators.</summary>
    public const byte FirstSpectatorSlot = 12;

    /// <summary>The modes that a host can select in normal channels, in the order of the list.</summary>
    public static readonly EGameModeType[] ForRooms =
    [
        MODETYPE_SINGLE, MODETYPE_TEAM, MODETYPE_TEAMSLAYER, MODETYPE_SNIPER, MODETYPE_EVENT,
    ];

    const int Kills = 1944, Wins = 1991, Points = 1992, Targets = 1993;

    static readonly GameMode Rounds = new()
    {
        HasRounds = true,
        WinConditions = [5, 6, 7, 8, 9, 10],
        DefaultCondition = 6,
    };

    static readonly GameMode TeamPoints = new()
    {
        HasPoints = true,
        WinConditions = [100, 150, 200],
        DefaultCondition = 200,
    };

    static readonly Dictionary<EGameModeType, GameMode> Modes = new()
    {
        [MODETYPE_SINGLE] = new()
        {
            Name = 1866,
            Goal = 2360,
            Unit = Kills,
            WinConditions = [5, 10, 15, 20, 25, 30],
            DefaultCondition = 25,
        },
        [MODETYPE_TEAM] = Rounds with { Name = 1867, Unit = Wins, HasMissions = true },
        [MODETYPE_CLAN] = Rounds with { Name = 1870, Unit = Wins, HasMissions = true },
        [MODETYPE_TEAMSLAYER] = TeamPoints with { Name = 1868, Goal = 2363, Unit = Points },
        [MODETYPE_SNIPER] = Rounds with
        {
            Name = 3320,
            Goal = 3321,
            Slots = [MatchSlot.Primary, MatchSlot.Melee],
            HasGrenades = false,
            IsForSnipers = true,
        },
        // The first four slots contain special grenades.
        [MODETYPE_EVENT] = TeamPoints with { Name = 3324, Goal = 3325, Slots = [0, 1, 2, 3] },
        [MODETYPE_SURVIVOR] = new() { Name = 4241, Goal = 7614, HasGrenades = false },
        [MODETYPE_TRAINING] = new()
        {
            Name = 1869,
            Goal = 2364,
            Unit = Targets,
            WinConditions = [5, 10, 15, 20, 25, 201],
            DefaultCondition = 5,
            IsPractice = true,
        },
        [MODETYPE_TUTORIAL] = new() { IsPractice = true },
    };

    /// <summary>For modes that only other clients know, and while there is no match.</summary>
    static readonly GameMode Unknown = new();

    public static GameMode Info(this EGameModeType mode) => Modes.GetValueOrDefault(mode, Unknown);

    /// <summary>Whether the mode has no teams.</summary>
    public static bool IsIndividual(this EGameModeType mode) => Modes.TryGetValue(mode, out var info) && !info.HasTeams;

    /// <inheritdoc cref="GameMode.HasRounds"/>
    public static bool HasRounds(this EGameModeType mode) => mode.Info().HasRounds;

    /// <inheritdoc cref="GameMode.HasPoints"/>
    public static bool HasPoints(this EGameModeType mode) => mode.Info().HasPoints;

    /// <inheritdoc cref="GameMode.HasTeams"/>
    public static bool HasTeams(this EGameModeType mode) => mode.Info().HasTeams;

    /// <inheritdoc cref="GameMode.IsPractice"/>
    public static bool IsPractice(this EGameModeType mode) => mode.Info().IsPractice;

    /// <inheritdoc cref="GameMode.HasMissions"/>
    public static bool HasMissions(this EGameModeType mode) => mode.Info().HasMissions;

    /// <summary>Returns blue for red, and red for everything else.</summary>
    public static eTEAMFLAG OtherTeam(this eTEAMFLAG team) =>
        team == eTEAMFLAG.REDTEAM ? eTEAMFLAG.BLUETEAM : eTEAMFLAG.REDTEAM;

    /// <param name="hasSpectators">Whether the room has spectators.</param>
    public static bool IsForSpectators(byte slot, bool hasSpectators) => hasSpectators && slot >= FirstSpectatorSlot;

    /// <summary>The team of a slot, in modes with teams.</summary>
    public static eTEAMFLAG TeamOfSlot(byte pos) => (pos & 1) == 1 ? eTEAMFLAG.BLUETEAM : eTEAMFLAG.REDTEAM;
}
