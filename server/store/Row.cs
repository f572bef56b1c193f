namespace Ironveil.Server;

/// <summary>
/// What the store saves as one piece: an account, a clan. Nobody asks for it to be saved. A row notes when it may have
/// changed, so each stored property goes through <see cref="Use"/>: a plain value when it is set, a list or a record
/// whenever it is handed out.
/// </summary>
public abstract class Row : Kept
{
    /// <summary>From 1; never given twice. 0 for a row that is not stored yet.</summary>
    public int Number { get; set; }

    internal Shelf? Shelf { get; set; }

    /// <summary>As it stands in the file; null before it was first saved.</summary>
    internal byte[]? Saved { get; set; }

    internal bool IsInUse { get; set; }

    internal bool IsRemoved { get; set; }

    /// <summary>Whether a row that could be read also makes sense.</summary>
    protected internal virtual bool IsSound() => true;

    protected T Use<T>(T value)
    {
        if (!IsInUse)
            Shelf?.Store.Note(this);

        return value;
    }
}
