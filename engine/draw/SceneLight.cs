using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The light on moving objects: from above and below, and from the sun if nothing blocks it.</summary>
sealed class SceneLight(Daylight day, LightProbes? probes = null, RayTree? blockers = null)
{
    /// <summary>The minimum light, so that nobody is invisible in the dark.</summary>
    const float MinimumLight = 0.34f;

    public static readonly SceneLight Default = new(new Daylight());

    public Daylight Day { get; } = day;

    /// <summary>
    /// The light on a surface that faces up, and on one that faces down. Without probes it is estimated from the
    /// colours of the sky and the ground.
    /// </summary>
    public (Vector3 Above, Vector3 Below) LightAt(Vector3 point) =>
        probes?.LightAt(point) ?? ((Day.Zenith + Day.Horizon) * 0.55f, Day.Ground + Day.Horizon * 0.2f);

    /// <summary>The same for figures: slightly stronger, and never completely dark.</summary>
    public (Vector3 Above, Vector3 Below) OnFigure(Vector3 point)
    {
        var (above, below) = LightAt(point);
        var missing = MathF.Max(0, MinimumLight - (above.X + above.Y + above.Z) / 3);
        return (above * 1.25f + new Vector3(missing), below * 1.25f + new Vector3(missing * 0.5f));
    }

    /// <summary>The distance to the nearest surface that is drawn, at most <paramref name="length"/>.</summary>
    public float DistanceToSurface(Vector3 from, Vector3 direction, float length) =>
        blockers?.Cast(from, direction, length, stopsAtFirst: false, out var hit) == true ? hit.Distance : length;

    /// <summary>The height of the nearest surface below a point, as it is drawn. Null if there is none nearby.</summary>
    public float? HeightBelow(Vector3 point, float depth)
    {
        if (blockers?.Cast(point, -Vector3.UnitY, depth, stopsAtFirst: false, out var hit) != true)
            return null;

        return point.Y - hit.Distance;
    }

    /// <summary>
    /// The visible fraction of the sun at four heights above a point, with four rays each. This lets a shadow move up
    /// a body that walks into it.
    /// </summary>
    public Vector4 SunAt(Vector3 foot, float heightStep)
    {
        if (blockers is null)
            return Vector4.One;

        Vector4 fractions = default;
        for (var level = 0; level < 4; level++)
        {
            for (var ray = 0; ray < 4; ray++)
            {
                // The rays start on a narrow spiral around the body.
                var (sin, cos) = MathF.SinCos(ray * 1.57f + level);
                var from = foot
                    + new Vector3(cos * 0.14f, heightStep * (0.2f + level + (ray & 1) * 0.24f), sin * 0.14f);
                if (!blockers.IsBlocked(from, Day.ToSun, distance: 200))
                    fractions[level] += 0.25f;
            }
        }

        return fractions;
    }
}
