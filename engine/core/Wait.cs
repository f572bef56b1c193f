namespace Ironveil.Engine;

/// <summary>Something that a routine can wait for. It is checked once per frame.</summary>
public abstract class Wait
{
    public abstract bool IsOver { get; }

    /// <summary>Waits for game time. The routine continues in the first frame at or after that time.</summary>
    public static Wait Seconds(double seconds) => new ForTime(Clock.Now + seconds);

    public static Wait Until(Func<bool> condition) => new ForCondition(condition, true);

    public static Wait While(Func<bool> condition) => new ForCondition(condition, false);

    public static Wait For(Task task) => new ForCondition(() => task.IsCompleted, true);

    sealed class ForTime(double end) : Wait
    {
        /// <summary>Sums of frame durations are not exact, and must not cost a frame.</summary>
        const double Tolerance = 1e-6;

        public override bool IsOver => Clock.Now >= end - Tolerance;
    }

    sealed class ForCondition(Func<bool> condition, bool expected) : Wait
    {
        public override bool IsOver => condition() == expected;
    }
}
