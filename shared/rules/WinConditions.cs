namespace Ironveil.Client;

/// <summary>The goals of a match: kills, rounds, points or dummies.</summary>
public static class WinConditions
{
    /// <summary>The points that a team gets for each kill.</summary>
    public const int PointsForKill = 5;

    /// <summary>
    /// Converts a value from the server to an index in the list, or back. Values that the mode doesn't have give 0.
    /// </summary>
    /// <param name="clientConvert">Whether the value comes from a server.</param>
    public static byte SwitchCondition(EGameModeType mode, int value, bool clientConvert)
    {
        var values = mode.Info().WinConditions;
        // Clan rooms always get the first entry here. It has no effect: Lobby_EnterRoomUI.ShowGoal then selects the
        // right one by its value, and OnClick_ModeConditionChange_Clan sends that value.
        if (mode == EGameModeType.MODETYPE_CLAN)
            values = values[..1];

        return clientConvert
            ? (byte)Math.Max(0, Array.FindIndex(values, v => v == value))
            : values.ElementAtOrDefault(value);
    }
}
