namespace Ironveil.Client;

/// <summary>A list that the server sends page by page: each answer leads to the next request, until a short page ends it.</summary>
/// <param name="ask">Sends the request for a page.</param>
/// <param name="show">Called when the list is whole.</param>
public sealed class PagedList<T>(Action<ushort> ask, Action show)
{
    /// <summary>Seconds after which an answer is not expected any more.</summary>
    const double Patience = 5;

    /// <summary>Game time of the request that is on its way, if one is.</summary>
    double? askedAt;

    /// <summary>Answers still to come that belong to an earlier fetching.</summary>
    int outdated;

    public List<T> Items { get; } = [];

    /// <summary>The page that was asked for last, from 1.</summary>
    public ushort ReqIndex { get; private set; } = 1;

    /// <summary>A page with fewer rows is the last one.</summary>
    public int FewestRows { get; init; } = 2;

    public int MostPages { get; init; } = ushort.MaxValue;

    public int MostItems { get; init; } = int.MaxValue;

    /// <summary>What makes two rows the same; of those the first one stays. Without it all rows are kept.</summary>
    public Func<T, object>? Key { get; init; }

    /// <summary>Empties the list and begins at its first page.</summary>
    public void Fetch()
    {
        outdated = Clock.Now - askedAt < Patience ? outdated + 1 : 0;
        Items.Clear();
        Ask(1);
    }

    /// <summary>A page has come.</summary>
    public void Take(List<T> page)
    {
        if (outdated > 0)
        {
            outdated--;
            return;
        }

        foreach (var row in page)
        {
            if (Key is null || !Items.Exists(known => Key(known).Equals(Key(row))))
                Items.Add(row);
        }

        if (askedAt is not null && page.Count >= FewestRows && ReqIndex < MostPages && Items.Count < MostItems)
        {
            Ask((ushort)(ReqIndex + 1));
            return;
        }

        askedAt = null;
        show();
    }

    void Ask(ushort page)
    {
        (ReqIndex, askedAt) = (page, Clock.Now);
        ask(page);
    }
}
