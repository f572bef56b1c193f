using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Something that a player owns permanently or for a number of days.</summary>
public abstract class Term : SavedObject
{
    /// <summary>Null if it never expires.</summary>
    public DateTimeOffset? Ends { get; set; }

    public bool IsPermanent => Ends is null;

    /// <summary>The remaining days, including the current one; 0 if it has expired.</summary>
    public int DaysLeft(DateTimeOffset now) =>
        Ends is { } end
            ? (int)Math.Clamp(Math.Ceiling((end - now).TotalDays), 0, ItemRules.Permanent - 1)
            : ItemRules.Permanent;

    public bool HasExpired(DateTimeOffset now) => Ends <= now;

    /// <summary>Adds days. With <see cref="ItemRules.Permanent"/> it never expires.</summary>
    public void Extend(int days, DateTimeOffset now)
    {
        if (Ends is not { } end)
            return;

        var start = end > now ? end : now;
        Ends = days >= ItemRules.Permanent ? null : start.AddDays(days);
    }
}
