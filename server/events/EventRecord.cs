using System.Text.Json.Serialization;

namespace Ironveil.Server;

public sealed partial class Account
{
    public EventRecord Events { get => Touch(field); set => field = Touch(value); } = new();
}

/// <summary>The event data of a player. Days and months are those of <see cref="Loop.Today"/>.</summary>
public sealed class EventRecord : SavedObject
{
    /// <summary>
    /// The record of the last day. It has another name in the file, because earlier versions saved days in UTC as "Day".
    /// In America, an evening had the date of the next day there, whose rewards would now count as claimed.
    /// </summary>
    [JsonPropertyName("LocalDay")]
    public DayRecord Day { get; set; } = new();

    /// <summary>The record that was used before <see cref="Day"/>.</summary>
    [JsonPropertyName("OtherLocalDay")]
    public DayRecord? OtherDay { get; set; }

    public MonthRecord Month { get; set; } = new();

    public MonthRecord? OtherMonth { get; set; }

    /// <summary>Event coins that the player has won since last opening the event.</summary>
    public int NewCoins { get; set; }

    /// <summary>
    /// How many of each prize were taken from the player's supply box since it was last filled, by ITEMID.
    /// </summary>
    public Dictionary<int, int> Drawn { get; set; } = [];

    /// <summary>
    /// The order in which the supply box shows its prizes, by ITEMID. Empty before the first shuffle.
    /// </summary>
    public int[] Row { get; set; } = [];

    /// <summary>Whether the player has taken the first battle pass. Everybody has the others.</summary>
    public bool HasFirstPass { get; set; }

    /// <summary>
    /// The battle pass rewards that the player has claimed: for each rank, their positions in its row, from 0 to 4.
    /// </summary>
    public Dictionary<int, List<int>> PassRewards { get; set; } = [];

    /// <summary>The coupon codes that the player has used.</summary>
    public List<string> Coupons { get; set; } = [];

    /// <summary>
    /// Returns the record of a day, and creates it if necessary. The last two are kept, so that changing the date
    /// back and forth doesn't give rewards twice, and a date set far ahead by mistake doesn't block later ones.
    /// </summary>
    public DayRecord DayOf(DateOnly today)
    {
        if (Day.Date == today)
            return Day;

        var other = OtherDay;
        OtherDay = Day;
        return Day = other?.Date == today ? other : new DayRecord { Date = today };
    }

    /// <summary>Returns the record of the month. Two are kept, for the same reason as in <see cref="DayOf"/>.</summary>
    public MonthRecord MonthOf(DateOnly today)
    {
        var first = today.AddDays(1 - today.Day);
        if (Month.First == first)
            return Month;

        var other = OtherMonth;
        OtherMonth = Month;
        return Month = other?.First == first ? other : new MonthRecord { First = first };
    }
}

/// <summary>What a player has done and received on one day.</summary>
public sealed class DayRecord : SavedObject
{
    public DateOnly Date { get; set; }

    public int Matches { get; set; }

    public int Seconds { get; set; }

    public int Kills { get; set; }

    public int Headshots { get; set; }

    /// <summary>The mission types whose rewards were claimed.</summary>
    public List<int> Missions { get; set; } = [];

    /// <summary>The number of matches that gave event coins.</summary>
    public int CoinMatches { get; set; }

    /// <summary>Whether the calendar's gift was claimed.</summary>
    public bool HasAttended { get; set; }

    /// <summary>Whether the exchange event's gift was claimed.</summary>
    public bool HasEventGift { get; set; }

    /// <summary>The number of ads that the player was paid for.</summary>
    public int PaidAds { get; set; }

    /// <summary>The month packages that have already given their daily items.</summary>
    public List<int> PaidPackages { get; set; } = [];
}

/// <summary>What a player has claimed in one month.</summary>
public sealed class MonthRecord : SavedObject
{
    /// <summary>The first day of the month.</summary>
    public DateOnly First { get; set; }

    /// <summary>The number of gifts claimed in the calendar.</summary>
    public int Attended { get; set; }

    /// <summary>The number of gifts claimed in the exchange event.</summary>
    public int EventDays { get; set; }

    /// <summary>The items bought for event coins.</summary>
    public List<int> Exchanged { get; set; } = [];
}
