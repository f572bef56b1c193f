using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// <code>
/// weld WIDTH REACH  FORM BONE | FORM BONE      joins both limbs of a kind to the body: see <see cref="Weld"/>
/// </code>
/// </summary>
sealed partial class ModelReader
{
    readonly List<Weld> welds = [];
    readonly List<ModelShape.Link> links = [];

    void AddWeld(TextLine line)
    {
        Weld.Side SideOf(string text)
        {
            if (text.Split(' ', 2, StringSplitOptions.TrimEntries) is [var form, var bone]
                && joints.TryGetValue(bone, out var joint))
                return new Weld.Side(FormOf(form), bone, joint.Rest);

            throw new FormatException($"\"{text}\" is not a form and a joint");
        }

        if (line.Rest(3).Split('|', StringSplitOptions.TrimEntries) is not [var limb, var trunk])
            throw new FormatException("it needs two sides");

        welds.Add(new Weld(SideOf(limb), SideOf(trunk), line.Number(1) * Unit, line.Number(2) * Unit));
    }

    /// <summary>Moves the corners near the welds, and records which second bone each of them follows.</summary>
    void ApplyWelds()
    {
        for (byte bone = 0; bone < bones.Count; bone++)
        {
            // Welds name the bones of the right side, and apply to the left side too.
            var isLeft = bones[bone].Contains(" L ");
            var right = isLeft ? OtherSide(bones[bone]) : bones[bone];
            foreach (var weld in welds.Where(w => w.Limb == right || w.Trunk == right))
                Apply(weld, bone, JointOf(bones[bone]).Rest, weld.Limb == right);
        }
    }

    void Apply(Weld weld, byte bone, Matrix4x4 restMatrix, bool isOnLimb)
    {
        // Rotates directions from the space of the figure into that of the bone: a transposed rotation is its inverse.
        var toBone = Matrix4x4.Transpose(restMatrix with { Translation = default });
        for (var i = 0; i < Solids.Corners.Count; i++)
        {
            var corner = Solids.Corners[i];
            var position = Vector3.Transform(corner.Point, restMatrix);
            if (corner.Bone != bone || weld.EffectAt(position, isOnLimb) is not { } effect)
                continue;

            corner.Point += Vector3.TransformNormal(effect.Shift, toBone);
            corner.Normal = Vector3.Normalize(corner.Normal + Vector3.TransformNormal(effect.NormalChange, toBone));
            corner.Openness = float.Lerp(corner.Openness, effect.Openness, effect.Nearness);
            if (effect.Weight > corner.LinkWeight)
            {
                // The left side has negative X.
                var other = isOnLimb ? weld.Trunk : weld.Limb;
                corner.Link = LinkNumber(bone, position.X < 0 ? OtherSide(other) : other);
                corner.LinkWeight = effect.Weight;
            }

            Solids.Corners[i] = corner;
        }
    }

    /// <summary>The index of the link between two bones, which is added if it is new.</summary>
    byte LinkNumber(byte bone, string other)
    {
        var index = links.FindIndex(l => l.Bone == bone && l.Other == other);
        if (index >= 0)
            return (byte)index;

        // Both bones meet in the resting figure.
        var toFigure = JointOf(bones[bone]).Rest;
        Matrix4x4.Invert(JointOf(other).Rest, out var fromFigureToOther);
        links.Add(new ModelShape.Link(bone, other, toFigure * fromFigureToOther, JointOf(other).ToBone));
        return (byte)(links.Count - 1);
    }
}
