using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Joins a limb smoothly to the trunk in the version for a close look. The crease between the two forms is filled, and
/// corners near the joint follow both bones. The result depends only on the position, so pieces that are built
/// separately still fit. It is defined for the right side in the space of the resting figure; the left side is
/// mirrored.
/// </summary>
/// <param name="width">How far the filling extends to both sides of the crease, in metres.</param>
/// <param name="reach">Distance from the joint at which it has faded out, in metres.</param>
sealed class Weld(Weld.Side limb, Weld.Side trunk, float width, float reach)
{
    /// <summary>Distance between the sample points of a form, in metres.</summary>
    const float SampleDistance = 0.022f;

    /// <summary>The area that follows both bones is this much wider than the filling.</summary>
    const float Spread = 1.7f;

    /// <summary>Points on both forms near the joint, collected when they are first needed.</summary>
    (Vector3 Point, Vector3 Normal)[]? onLimb, onTrunk;

    /// <param name="Rest">The position of the bone in the resting figure.</param>
    public readonly record struct Side(Form Form, string Bone, Matrix4x4 Rest);

    /// <summary>The change at a position.</summary>
    /// <param name="NormalChange">Added to the normal.</param>
    /// <param name="Weight">How strongly it follows the other bone, from 0 to 1.</param>
    /// <param name="Nearness">1 in the crease, 0 well outside the filling.</param>
    /// <param name="Openness">How much of its surroundings the crease sees.</param>
    public readonly record struct Effect(
        Vector3 Shift, Vector3 NormalChange, float Weight, float Nearness, float Openness);

    public string Limb => limb.Bone;

    public string Trunk => trunk.Bone;

    /// <summary>Returns null for a position that is not affected.</summary>
    public Effect? EffectAt(Vector3 position, bool isOnLimb)
    {
        var mirror = new Vector3(position.X < 0 ? -1 : 1, 1, 1);
        position *= mirror;
        // Full near the joint, and fading over the last third of the reach.
        var strength = Ease((1 - Vector3.Distance(position, limb.Rest.Translation) / reach) * 3);
        if (strength == 0)
            return null;

        var ownSide = Nearest(onLimb ??= SamplePoints(limb), position);
        var other = Nearest(onTrunk ??= SamplePoints(trunk), position);
        if (!isOnLimb)
            (ownSide, other) = (other, ownSide);

        // 0 in the crease, where both forms are equally far away. The filling ends at -1 on its own form, and at 1 on
        // the other.
        var offset = (ownSide.Distance - other.Distance) / width;
        // 1 in the crease, 0 where the filling ends.
        var filling = MathF.Max(0, 1 - MathF.Abs(offset));
        // 1 if both forms face the same way. There is no crease to fill then.
        var flatness = (ownSide.Normal + other.Normal).LengthSquared() / 4;

        // The direction out of the crease turns from one form's normal to the other's.
        var outwards = Vector3.Lerp(ownSide.Normal, other.Normal, Math.Clamp(0.5f + offset / 2, 0, 1));
        // Corners near the centre line must not cross to the other side.
        outwards.X *= float.Lerp(1, MathF.Min(1, position.X / width), Ease(filling * 2));
        // Nearly opposite normals cancel each other out. What remains must not become a full shift.
        outwards /= MathF.Max(outwards.Length(), 0.3f);

        var depth = width / 4 * filling * filling * MathF.Min(1, 2 * (1 - flatness));
        // The bones and the shading blend further out than the filling.
        var shareOfOtherBone = Ease(0.5f + offset / Spread / 2);
        var nearness = Ease(1.5f - MathF.Abs(offset));
        return new Effect(
            Shift: outwards * mirror * (depth * strength),
            NormalChange: (outwards - ownSide.Normal) * mirror * strength,
            Weight: shareOfOtherBone * strength,
            Nearness: nearness * strength,
            Openness: 0.4f + 0.52f * flatness);
    }

    static float Ease(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t * (3 - 2 * t);
    }

    (Vector3 Point, Vector3 Normal)[] SamplePoints(Side side)
    {
        var points = new List<(Vector3, Vector3)>();
        for (var distance = SampleDistance / 2; distance < side.Form.Length; distance += SampleDistance)
        {
            for (var angle = 0f; angle < 360; angle += 360 * SampleDistance / side.Form.Girth)
            {
                var point = Vector3.Transform(side.Form.PointAt(angle, distance), side.Rest);
                if (Vector3.Distance(point, limb.Rest.Translation) < reach + width)
                    points.Add((point, Vector3.TransformNormal(side.Form.NormalAt(angle, distance), side.Rest)));
            }
        }

        return [.. points];
    }

    /// <summary>
    /// Distance of a position from a form, and the direction outwards: an average in which the nearest points count
    /// most.
    /// </summary>
    static (float Distance, Vector3 Normal) Nearest((Vector3 Point, Vector3 Normal)[] form, Vector3 position)
    {
        const float minSquare = SampleDistance * SampleDistance;
        var sum = Vector4.Zero;
        var weights = 0f;
        foreach (var (point, normal) in form)
        {
            var weight = minSquare / (Vector3.DistanceSquared(position, point) + minSquare);
            // Raise it to the sixth power.
            weight = weight * weight;
            weight = weight * weight * weight;
            sum += new Vector4(normal, Vector3.Dot(position - point, normal)) * weight;
            weights += weight;
        }

        return (sum.W / weights, Vector3.Normalize(sum.AsVector3()));
    }
}
