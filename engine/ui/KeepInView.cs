using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Moves a box up when it grows beyond the lower edge of its parent, as far as there is space.</summary>
public sealed class KeepInView : Layout
{
    /// <summary>Minimum distance to the edges of the parent.</summary>
    public float Margin = 48;

    float raised;

    protected override void Arrange()
    {
        if (Rect.Parent is not UiRect parent)
            return;

        var position = Rect.LocalPosition;
        var below = parent.MinY + Margin - (position.Y - raised + Rect.MinY);
        var above = parent.MaxY - Margin - (position.Y - raised + Rect.MaxY);
        var newRaise = Math.Clamp(below, 0, Math.Max(0, above));
        Rect.LocalPosition = position + new Vector3(0, newRaise - raised, 0);
        raised = newRaise;
    }
}
