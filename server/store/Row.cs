namespace Ironveil.Server;

/// <summary>
/// A unit of storage, such as an account or a clan. It is saved automatically: each stored property goes through <see
/// cref="Touch"/>, which notes that the row may have changed. For a plain value that happens when it is set, for a list
/// or record whenever it is returned.
/// </summary>
public abstract class Row : SavedObject
{
    /// <summary>Starts at 1 and is never reused. 0 for a row that isn't stored yet.</summary>
    public int Number { get; set; }

    internal RowSet? RowSet { get; set; }

    /// <summary>The contents in the file; null before it was first saved.</summary>
    internal byte[]? Saved { get; set; }

    internal bool IsTouched { get; set; }

    internal bool IsRemoved { get; set; }

    /// <summary>Whether the data of a row makes sense after it was read.</summary>
    protected internal virtual bool IsValid() => true;

    protected T Touch<T>(T value)
    {
        if (!IsTouched)
            RowSet?.Store.MarkTouched(this);

        return value;
    }
}
