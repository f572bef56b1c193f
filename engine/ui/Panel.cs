namespace Ironveil.Engine;

/// <summary>A plate that other things stand on; its look is a style of the theme.</summary>
public class Panel : Graphic
{
    /// <summary>For plates with a tip: how far from the left edge it is; 0 for where the look has it.</summary>
    internal float TipAt { get; set; }

    /// <summary>The tip is at the upper edge, since what it points to lies above.</summary>
    internal bool TipIsUp { get; set; }
}
