namespace Ironveil.Client;

/// <summary>Remembers on this device that the player does not want to see a popup again today.</summary>
/// <param name="choiceKey">The preference that holds the choice.</param>
/// <param name="dayKey">The preference that holds the day of the choice.</param>
public sealed class OncePerDay(string choiceKey, string dayKey)
{
    public static int Today => Dates.DayNumber;

    /// <summary>What was chosen last, and on which day. Without a choice the popup may open.</summary>
    public (bool MayOpen, int Day) Read() => (Preferences.GetInt(choiceKey, 1) == 1, Preferences.GetInt(dayKey));

    public void Save(bool mayOpen)
    {
        Preferences.Set(choiceKey, mayOpen ? 1 : 0);
        Preferences.Set(dayKey, Today);
    }

    public bool MayOpenToday()
    {
        var (mayOpen, day) = Read();
        return mayOpen || day < Today;
    }
}
