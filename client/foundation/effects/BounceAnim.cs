using System.Numerics;

namespace Ironveil.Client;

/// <summary>A pulse: grows and shrinks repeatedly.</summary>
[Unused]
public sealed class BounceAnim : Component
{
    /// <summary>Growth per second.</summary>
    public float _size;

    /// <summary>Seconds from the normal size to the largest.</summary>
    public float _upSizeTime;

    float time;

    protected override void EveryFrame()
    {
        if (time > 2 * _upSizeTime)
            time = 0;

        Transform.LocalScale = new Vector3(1 + _size * Math.Min(time, 2 * _upSizeTime - time));
        time += Clock.Delta;
    }
}
