namespace Ironveil.Client;

/// <summary>The goals of the daily missions, which are minutes of play, headshots or kills.</summary>
public static class DailyMissions
{
    /// <summary>For the types 1 to 8.</summary>
    public static readonly int[] Goals = [10, 20, 4, 6, 20, 40, 80, 100];

    /// <summary>The value that counts for a type.</summary>
    public static int ProgressOf(int type, int minutes, int headshots, int kills) => type switch
    {
        <= 2 => minutes,
        <= 4 => headshots,
        _ => kills,
    };
}
