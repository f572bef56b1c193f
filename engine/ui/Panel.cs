namespace Ironveil.Engine;

/// <summary>A plate behind other controls. Its look is a style of the theme.</summary>
public class Panel : Graphic
{
    /// <summary>For plates with a tip: its distance from the left edge; 0 for the position given by the look.</summary>
    internal float TipX { get; set; }

    /// <summary>Whether the tip is at the upper edge, because it points to something above.</summary>
    internal bool TipIsUp { get; set; }
}
