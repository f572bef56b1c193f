using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Something that is owned for ever or for a number of days.</summary>
public abstract class Term : Kept
{
    /// <summary>None for something that never runs out.</summary>
    public DateTimeOffset? Ends { get; set; }

    public bool IsForEver => Ends is null;

    /// <summary>A day that has begun counts; 0 when it has run out.</summary>
    public int DaysLeft(DateTimeOffset now) =>
        Ends is { } end ? (int)Math.Clamp(Math.Ceiling((end - now).TotalDays), 0, ItemRules.Permanent - 1) : ItemRules.Permanent;

    public bool HasRunOut(DateTimeOffset now) => Ends <= now;

    /// <summary>So many days longer; <see cref="ItemRules.Permanent"/> takes the end away.</summary>
    public void Extend(int days, DateTimeOffset now)
    {
        if (Ends is { } end)
            Ends = days >= ItemRules.Permanent ? null : (end > now ? end : now).AddDays(days);
    }
}
