using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The triangles of a model, before it is painted and joined with others.</summary>
sealed class ModelShape
{
    /// <summary>Slots of surfaces that take their wearer's colours.</summary>
    public const int AccentSlot = 1, ClothSlot = 2;

    /// <summary>Slots from here on name a surface that a material can paint anew.</summary>
    public const int FirstNamedSlot = 3;

    /// <summary>Corners of a bone follow another one too.</summary>
    /// <param name="ToOther">From the file's space of their own bone to that of the other, while both rest.</param>
    /// <param name="ToBone">From there to the other bone.</param>
    public readonly record struct Link(byte Bone, string Other, Matrix4x4 ToOther, Matrix4x4 ToBone);

    public ModelShape(Solids solids, string[] bones, Matrix4x4[] toBone, string[] surfaces)
    {
        Corners = solids.Corners.ToArray();
        Near = solids.Near.ToArray();
        Far = solids.Far.ToArray();
        Bones = bones;
        ToBone = toBone;
        Surfaces = surfaces;
    }

    public Corner[] Corners { get; }

    public int[] Near { get; }

    public int[] Far { get; }

    /// <summary>A bone without a name is the renderer's own object.</summary>
    public string[] Bones { get; }

    /// <summary>From the space of the file to that of each bone.</summary>
    public Matrix4x4[] ToBone { get; }

    public string[] Surfaces { get; }

    /// <summary>Names of the parts that its corners belong to; the first one is empty.</summary>
    public string[] Parts { get; init; } = [""];

    /// <summary>Parts of other models that are left out when this one is joined with them.</summary>
    public string[] Covers { get; init; } = [];

    public Link[] Links { get; init; } = [];
}
