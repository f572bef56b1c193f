namespace Ironveil.Client;

/// <summary>What a match can be won with: the entries of the room's lists, and the values that servers know.</summary>
public static class WinConditions
{
    static byte[] Of(EGameModeType mode) => mode switch
    {
        EGameModeType.MODETYPE_SINGLE => [5, 10, 15, 20, 25, 30],
        EGameModeType.MODETYPE_TRAINING => [5, 10, 15, 20, 25, 201],
        EGameModeType.MODETYPE_TEAM or EGameModeType.MODETYPE_SNIPER => [5, 6, 7, 8, 9, 10],
        EGameModeType.MODETYPE_CLAN => [5],
        _ when mode.HasPoints() => [100, 150, 200],
        _ => [],
    };

    /// <summary>Turns a server's value into an entry, or an entry into the value. What the mode does not have gives 0.</summary>
    /// <param name="clientConvert">The value came from a server.</param>
    public static byte SwitchCondition(EGameModeType mode, int value, bool clientConvert)
    {
        var values = Of(mode);
        return clientConvert ? (byte)Math.Max(0, Array.FindIndex(values, v => v == value)) : values.ElementAtOrDefault(value);
    }
}
