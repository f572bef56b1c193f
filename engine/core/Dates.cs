using System.Globalization;

namespace Ironveil.Engine;

/// <summary>The real date and time. Tests replace the source, so that they can skip days.</summary>
public static class Dates
{
    static Dates() => Host.Resetting += () => Source = TimeProvider.System;

    public static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;

    /// <summary>The local date and time of the device.</summary>
    public static DateTime Now => Source.GetLocalNow().DateTime;

    /// <summary>Today's date in UTC as an eight-digit number: year, month, day.</summary>
    public static int DayNumber =>
        int.Parse(UtcNow.ToString("yyyyMMdd", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture);
}
