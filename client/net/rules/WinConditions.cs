namespace Ironveil.Client;

/// <summary>The goals of a match: kills, rounds, points or dummies.</summary>
public static class WinConditions
{
    /// <summary>The points that a team gets for each kill.</summary>
    public const int PointsForKill = 5;

    /// <summary>
    /// The values that the host can choose from, in the order of the list. In practice mode, 201 stands for no goal.
    /// </summary>
    public static byte[] Of(EGameModeType mode) => mode switch
    {
        EGameModeType.MODETYPE_SINGLE => [5, 10, 15, 20, 25, 30],
        EGameModeType.MODETYPE_TRAINING => [5, 10, 15, 20, 25, 201],
        _ when mode.HasRounds() => [5, 6, 7, 8, 9, 10],
        _ when mode.HasPoints() => [100, 150, 200],
        _ => [0],
    };

    /// <summary>
    /// The default for a new room. A match of eight players then lasts between five and eight minutes.
    /// </summary>
    public static byte Default(EGameModeType mode) => mode switch
    {
        EGameModeType.MODETYPE_SINGLE => 25,
        _ when mode.HasRounds() => 7,
        _ when mode.HasPoints() => 200,
        _ => Of(mode)[0],
    };

    /// <summary>
    /// Converts a value from the server to an index in the list, or back. Values that the mode doesn't have give 0.
    /// </summary>
    /// <param name="clientConvert">Whether the value comes from a server.</param>
    public static byte SwitchCondition(EGameModeType mode, int value, bool clientConvert)
    {
        var values = Of(mode);
        // Clan rooms always get the first entry here. It has no effect: Lobby_EnterRoomUI.ShowGoal then selects the
        // right one by its value, and OnClick_ModeConditionChange_Clan sends that value.
        if (mode == EGameModeType.MODETYPE_CLAN)
            values = values[..1];

        return clientConvert
            ? (byte)Math.Max(0, Array.FindIndex(values, v => v == value))
            : values.ElementAtOrDefault(value);
    }
}
