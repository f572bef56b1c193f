using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The triangles of a model before it is coloured and joined with others.</summary>
sealed class ModelShape
{
    /// <summary>Slots of surfaces that use the colours of the figure.</summary>
    public const int AccentSlot = 1, ClothSlot = 2;

    /// <summary>From this slot on, surfaces have names and a material can recolour them.</summary>
    public const int FirstNamedSlot = 3;

    /// <summary>
    /// Lets corners of one bone also follow another. The file describes the pieces of each bone in a space of their
    /// own.
    /// </summary>
    /// <param name="ToOther">From the file's space of the corners' bone to that of the other, in the rest pose.</param>
    /// <param name="ToBone">From the file's space of the other bone to that bone.</param>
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

    /// <summary>The triangles of the version for short distances: three indexes of corners each.</summary>
    public int[] Near { get; }

    /// <summary>The triangles of the simpler version for long distances.</summary>
    public int[] Far { get; }

    /// <summary>A bone without a name is the renderer's own object.</summary>
    public string[] Bones { get; }

    /// <summary>The transformation from the file's space to each bone.</summary>
    public Matrix4x4[] ToBone { get; }

    /// <summary>The names of the surfaces, starting with the one of <see cref="FirstNamedSlot"/>.</summary>
    public string[] Surfaces { get; }

    /// <summary>The names of the parts that corners belong to. The first one is empty.</summary>
    public string[] Parts { get; init; } = [""];

    /// <summary>Parts of other models that are hidden when this model is joined with them.</summary>
    public string[] Covers { get; init; } = [];

    public Link[] Links { get; init; } = [];
}
