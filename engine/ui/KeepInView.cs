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

        var place = Rect.LocalPosition;
        var below = parent.MinY + Margin - (place.Y - raised + Rect.MinY);
        var above = parent.MaxY - Margin - (place.Y - raised + Rect.MaxY);
        var wanted = Math.Clamp(below, 0, Math.Max(0, above));
        Rect.LocalPosition = place + new Vector3(0, wanted - raised, 0);
        raised = wanted;
    }
}
