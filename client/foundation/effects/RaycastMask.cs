using System.Numerics;
using System.Runtime.InteropServices;

namespace Ironveil.Client;

/// <summary>Lets a button react to the pointer only inside an outline.</summary>
[Unused]
public sealed class RaycastMask : Component, IHitFilter
{
    /// <summary>The corners of the outline in the rectangle's units: x y x y and so on.</summary>
    public float[] myCollider = [];

    UiRect rectTransform => (UiRect)Transform;

    public bool IsHit(Vector2 position)
    {
        var point = rectTransform.FromScreen(position);
        var corners = MemoryMarshal.Cast<float, Vector2>(myCollider);
        var isInside = false;
        for (var i = 0; i < corners.Length; i++)
        {
            var a = corners[i];
            var b = corners[(i + 1) % corners.Length];
            // Each edge to the right of the point switches between inside and outside.
            var isCrossed = (a.Y > point.Y) != (b.Y > point.Y);
            if (isCrossed && point.X < a.X + (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y))
                isInside = !isInside;
        }

        return isInside;
    }

    public void MouseEnter() => Get<Image>()?.Color = Color.White;

    public void MouseExit() => Get<Image>()?.Color = new Color(0.39f, 0.39f, 0.39f);
}
