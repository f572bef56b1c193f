using System.Numerics;

namespace Ironveil.Client;

/// <summary>Makes an object jump one unit high and squashes it when it lands.</summary>
[Unused]
public sealed class AnimateBounce : Component
{
    Vector3 startPos;

    protected override void WhenStarted() => startPos = Transform.LocalPosition;

    protected override void EveryFrame()
    {
        var height = (float)Math.Abs(Math.Sin(2 * Clock.Now));
        Transform.LocalPosition = startPos + Vector3.UnitY * height;
        Transform.LocalScale = new Vector3(1, 0.5f + 0.5f * Math.Min(height / 0.2f, 1), 1);
    }
}
