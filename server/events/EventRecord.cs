namespace Ironveil.Server;

public sealed partial class Account
{
    public EventRecord Events { get => Use(field); set => field = Use(value); } = new();
}

/// <summary>What the events keep of a player. Days and months are those of UTC.</summary>
public sealed class EventRecord : Kept
{
    public DayRecord Day { get; set; } = new();

    public MonthRecord Month { get; set; } = new();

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

    /// <summary>A later day starts from nothing. A clock that is put back does not bring one back.</summary>
    public DayRecord On(DateOnly today) => today > Day.Date ? Day = new DayRecord { Date = today } : Day;

    public MonthRecord In(DateOnly today) => today.AddDays(1 - today.Day) is var first && first > Month.First ? Month = new MonthRecord { First = first } : Month;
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
