namespace Ironveil.Server;

/// <summary>Something that is owned for ever or for a number of days.</summary>
public abstract class Term : Kept
{
    /// <summary>What the wire says for something that never runs out.</summary>
    public const int ForEver = 15000;

    /// <summary>None for something that never runs out.</summary>
    public DateTimeOffset? Ends { get; set; }

    public bool IsForEver => Ends is null;

    /// <summary>A day that has begun counts; 0 when it has run out.</summary>
    public int DaysLeft(DateTimeOffset now) =>
        Ends is { } end ? (int)Math.Clamp(Math.Ceiling((end - now).TotalDays), 0, ForEver - 1) : ForEver;

    public bool HasRunOut(DateTimeOffset now) => Ends <= now;

    /// <summary>So many days longer; <see cref="ForEver"/> takes the end away.</summary>
    public void Extend(int days, DateTimeOffset now)
    {
        if (Ends is { } end)
            Ends = days >= ForEver ? null : (end > now ? end : now).AddDays(days);
    }
}
