using System.Numerics;

namespace Ironveil.Engine;

/// <summary>The triangles of a model before it is coloured and joined with others.</summary>
sealed class ModelShape
{
    /// <summary>The colour slots (<see cref="Corner.Slot"/>) of surfaces in the colours of the figure.</summary>
    public const int AccentSlot = 1, ClothSlot = 2;

    /// <summary>From this slot on, surfaces have names and a material can recolour them.</summary>
    public const int FirstNamedSlot = 3;

    /// <summary>
    /// Lets corners of one bone also follow a second one, such as those of an arm near the shoulder. In the file, the
    /// corners of each bone are in a space of their own, whose origin is the joint. The bone itself is an object of
    /// the figure and has other axes and units.
    /// </summary>
    /// <param name="Bone">The index of the first bone.</param>
    /// <param name="Other">The name of the second bone.</param>
    /// <param name="ToOther">From the first bone's space in the file to that of the second one, at rest.</param>
    /// <param name="ToBone">From the second bone's space in the file to the bone itself.</param>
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

    /// <summary>From each bone's space in the file to the bone itself, see <see cref="Link"/>.</summary>
    public Matrix4x4[] ToBone { get; }

    /// <summary>The names of the surfaces, starting with the one of <see cref="FirstNamedSlot"/>.</summary>
    public string[] Surfaces { get; }

    /// <summary>The names of the parts that corners belong to. The first one is empty.</summary>
    public string[] Parts { get; init; } = [""];

    /// <summary>Parts of other models that are hidden when this model is joined with them.</summary>
    public string[] Covers { get; init; } = [];

    public Link[] Links { get; init; } = [];
}
