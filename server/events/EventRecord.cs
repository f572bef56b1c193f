namespace Ironveil.Server;

public sealed partial class Account
{
    public EventRecord Events { get => Use(field); set => field = Use(value); } = new();
}

/// <summary>What the events keep of a player. Days and months are those of UTC.</summary>
public sealed class EventRecord : Kept
{
    public DayRecord Day { get; set; } = new();

    /// <summary>The day that was looked at before <see cref="Day"/>.</summary>
    public DayRecord? OtherDay { get; set; }

    public MonthRecord Month { get; set; } = new();

    public MonthRecord? OtherMonth { get; set; }

    /// <summary>Event coins that he has won since he last looked.</summary>
    public int NewCoins { get; set; }

    /// <summary>By ITEMID, how many of each prize have left his supply box since it was full.</summary>
    public Dictionary<int, int> Drawn { get; set; } = [];

    /// <summary>The order of its row; none before the first shuffle.</summary>
    public int[] Row { get; set; } = [];

    public bool HasFirstPass { get; set; }

    /// <summary>By rank, the rewards of the passes that he has taken.</summary>
    public Dictionary<int, List<int>> PassRewards { get; set; } = [];

    public List<string> Coupons { get; set; } = [];

    /// <summary>
    /// The record of a day, a new one for a day without. The last two are kept: a date that goes back and forth over
    /// midnight gives nothing twice, and one that was set far ahead by mistake blocks nothing later.
    /// </summary>
    public DayRecord On(DateOnly today)
    {
        if (Day.Date == today)
            return Day;

        var other = OtherDay;
        OtherDay = Day;
        return Day = other?.Date == today ? other : new DayRecord { Date = today };
    }

    /// <summary>The record of the month that holds a day; two are kept, as with <see cref="On"/>.</summary>
    public MonthRecord In(DateOnly today)
    {
        var first = today.AddDays(1 - today.Day);
        if (Month.First == first)
            return Month;

        var other = OtherMonth;
        OtherMonth = Month;
        return Month = other?.First == first ? other : new MonthRecord { First = first };
    }
}

public sealed class DayRecord : Kept
{
    public DateOnly Date { get; set; }

    public int Matches { get; set; }

    public int Seconds { get; set; }

    public int Kills { get; set; }

    public int Headshots { get; set; }

    /// <summary>The types of the missions whose rewards are taken.</summary>
    public List<int> Missions { get; set; } = [];

    /// <summary>Matches that brought event coins.</summary>
    public int CoinMatches { get; set; }

    /// <summary>The gifts of the calendar and of the exchange event's strip are taken.</summary>
    public bool HasAttended { get; set; }

    public bool HasEventGift { get; set; }

    /// <summary>Ads that the player was paid for.</summary>
    public int PaidAds { get; set; }

    /// <summary>Month packages that have paid for this day.</summary>
    public List<int> PaidPackages { get; set; } = [];
}

public sealed class MonthRecord : Kept
{
    public DateOnly First { get; set; }

    /// <summary>Days of the calendar, and of the exchange event's strip.</summary>
    public int Attended { get; set; }

    public int EventDays { get; set; }

    /// <summary>What he has bought with event coins.</summary>
    public List<int> Exchanged { get; set; } = [];
}
