namespace Ironveil.Client;

/// <summary>What a match can be won with: the entries of the room's list, and the values that servers know.</summary>
public static class WinConditions
{
    const int Points = 4299, Kills = 4300, Wins = 4301, Dummies = 4302, LastOne = 7615;

    static readonly byte[] FewPoints = [100, 150, 200];
    static readonly byte[] FewKills = [5, 10, 15, 20, 25, 30];
    static readonly byte[] FewWins = [5, 6, 7, 8, 9, 10];
    static readonly byte[] FewDummies = [5, 10, 15, 20, 25, 201];

    /// <summary>The values that a match of that mode can have, and the text that says what they count.</summary>
    static (byte[] Values, int Unit) Of(EGameModeType mode) => mode switch
    {
        EGameModeType.MODETYPE_SINGLE => (FewKills, Kills),
        EGameModeType.MODETYPE_TRAINING => (FewDummies, Dummies),
        _ when mode.HasRounds() => (FewWins, Wins),
        _ when mode.HasPoints() => (FewPoints, Points),
        EGameModeType.MODETYPE_SURVIVOR => ([0], LastOne),
        _ => ([], 0),
    };

    /// <summary>The entries in the current language.</summary>
    public static IEnumerable<string> Texts(EGameModeType mode)
    {
        var (values, unit) = Of(mode);
        return values.Select(v => UIUtil.GetLanguageText(unit, v));
    }

    /// <summary>The entry of a server's value; one that is not in the list counts as the first.</summary>
    public static int EntryOf(EGameModeType mode, byte condition) => Math.Max(0, Array.IndexOf(Of(mode).Values, condition));

    /// <summary>The value for a server; 0 where the list has no such entry.</summary>
    public static byte At(EGameModeType mode, int entry) => Of(mode).Values.ElementAtOrDefault(entry);
}
