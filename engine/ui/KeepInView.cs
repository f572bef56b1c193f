using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Moves a box up when it grows beyond the lower edge of its parent, as far as there is space.</summary>
public sealed class KeepInView : Layout
{
    /// <summary>Minimum distance to the edges of the parent.</summary>
    public float Margin = 48;

    /// <summary>How far the box is raised at the moment.</summary>
    float raised;

    protected override void Arrange()
    {
        if (Rect.Parent is not UiRect parent)
            return;

        var position = Rect.LocalPosition;
        var restY = position.Y - raised;
        var missingBelow = parent.MinY + Margin - (restY + Rect.MinY);
        var freeAbove = parent.MaxY - Margin - (restY + Rect.MaxY);
        var newRaise = Math.Clamp(missingBelow, 0, Math.Max(0, freeAbove));
        Rect.LocalPosition = position + new Vector3(0, newRaise - raised, 0);
        raised = newRaise;
    }
}
