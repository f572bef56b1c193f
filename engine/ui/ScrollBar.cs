namespace Ironveil.Engine;

/// <summary>Shows where a scroll view stands, and moves it.</summary>
public class ScrollBar : Control
{
    public bool Horizontal;

    /// <summary>Where the bar's handle begins, as a share of its length from the top or left.</summary>
    public float Start { get; internal set; }

    /// <summary>Share of the content that is in view; 1 and more hides the bar.</summary>
    public float Length { get; internal set; } = 1;

    internal override bool StopsPointer => Length < 1;
}
