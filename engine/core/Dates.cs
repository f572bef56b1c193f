using System.Globalization;

namespace Ironveil.Engine;

/// <summary>The date of the world outside. It is handed in, so that a test can leap over days.</summary>
public static class Dates
{
    static Dates() => Host.Forgetting += () => Source = TimeProvider.System;

    public static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;

    /// <summary>In the device's time zone.</summary>
    public static DateTime Now => Source.GetLocalNow().DateTime;

    /// <summary>Today in UTC as a number of eight digits: year, month, day.</summary>
    public static int DayNumber => int.Parse(UtcNow.ToString("yyyyMMdd", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture);
}
