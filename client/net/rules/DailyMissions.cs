namespace Ironveil.Client;

/// <summary>What the daily missions ask for: minutes of play, headshots or kills.</summary>
public static class DailyMissions
{
    /// <summary>Of the types 1 to 8.</summary>
    public static readonly int[] Goals = [10, 20, 4, 6, 20, 40, 80, 100];

    /// <summary>Which of the day's figures counts for a type.</summary>
    public static int ProgressOf(int type, int minutes, int headshots, int kills) => type switch { <= 2 => minutes, <= 4 => headshots, _ => kills };
}
