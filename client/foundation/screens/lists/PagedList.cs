namespace Ironveil.Client;

/// <summary>
/// Loads a list that the server sends in pages. Each answer triggers the next request, until a short page ends the
/// list.
/// </summary>
/// <param name="request">Sends the request for a page.</param>
/// <param name="show">Called when the list is complete.</param>
public sealed class PagedList<T>(Action<ushort> request, Action show)
{
    /// <summary>After this many seconds an answer is no longer expected.</summary>
    const double Timeout = 5;

    /// <summary>Game time of the pending request, or null.</summary>
    double? requestedAt;

    /// <summary>The number of pending answers to an earlier load.</summary>
    int outdated;

    public List<T> Items { get; } = [];

    /// <summary>The page that was requested last, starting at 1.</summary>
    public ushort ReqIndex { get; private set; } = 1;

    /// <summary>A page with fewer rows is the last one.</summary>
    public int MinRows { get; init; } = 2;

    public int MaxPages { get; init; } = ushort.MaxValue;

    public int MaxItems { get; init; } = int.MaxValue;

    /// <summary>
    /// Identifies rows that are the same, of which only the first is kept. If null, all rows are kept.
    /// </summary>
    public Func<T, object>? Key { get; init; }

    /// <summary>Whether a page is on its way.</summary>
    public bool IsLoading => Clock.Now - requestedAt < Timeout;

    /// <summary>Whether everything has arrived that was requested last, however long that takes.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>Clears the list and requests the first page.</summary>
    public void Fetch()
    {
        outdated = IsLoading ? outdated + 1 : 0;
        Items.Clear();
        IsComplete = false;
        RequestPage(1);
    }

    /// <summary>Called when a page has arrived.</summary>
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

        var isComplete = page.Count < MinRows || ReqIndex >= MaxPages || Items.Count >= MaxItems;
        // A page that wasn't requested doesn't trigger another request.
        var isExpected = requestedAt is not null;
        if (isExpected && !isComplete)
        {
            RequestPage((ushort)(ReqIndex + 1));
            return;
        }

        requestedAt = null;
        IsComplete = true;
        show();
    }

    void RequestPage(ushort page)
    {
        ReqIndex = page;
        requestedAt = Clock.Now;
        request(page);
    }
}
