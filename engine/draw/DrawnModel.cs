using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A figure, weapon or other thing that moves, as the frame draws it. Whoever shows a model keeps one of these up to
/// date and puts it into <see cref="SceneRenderer.Models"/> while it is shown; the frame only reads it.
/// </summary>
sealed class DrawnModel
{
    /// <summary>Bones that one mesh can use.</summary>
    public const int MostBones = 32;
    public const int MostLinks = 16;

    /// <summary>The version with all small parts, and the one for afar.</summary>
    public DrawMesh? Near, Far;

    /// <summary>A rough body that casts the shadow; none for what casts none.</summary>
    public DrawMesh? Shadow;

    /// <summary>Up to this distance in metres the near version is drawn. A scope brings it back sooner.</summary>
    public float NearWithin = 8;

    /// <summary>From the space of each bone to the world, by the bone number of the corners.</summary>
    public readonly Matrix4x4[] Bones = new Matrix4x4[MostBones];

    public int BoneCount = 1;

    /// <summary>On show, corners near a joint also follow one of these.</summary>
    public Matrix4x4[] Links = [];

    /// <summary>The point on the ground below the model, and how far it reaches from there to the side and up.</summary>
    public Vector3 Foot;
    public float Reach = 1.2f;
    public float Height = 2;

    /// <summary>Takes its light from this model, as a weapon does from the figure that holds it.</summary>
    public DrawnModel? LitLike;

    /// <summary>Layer number, for the masks of the cameras.</summary>
    public int Layer;

    /// <summary>
    /// Colours for surfaces with a slot. Slot 1 is the team's bright colour, slot 2 the cloth: from afar the cloth turns
    /// to the bright colour, so that friend and foe stay readable. Slot 0 keeps the surface's own colour.
    /// </summary>
    public readonly Vector3[] SlotColors = [Vector3.One, Vector3.One, Vector3.One, Vector3.One];

    /// <summary>Whether the team's colour grows with distance, and a dark line runs round the model up close.</summary>
    public bool IsFigure;

    /// <summary>Lit by lamps that stand round the eye, whatever the light of the scene is.</summary>
    public bool IsOnShow;

    /// <summary>Its bones turn left into right, as those of a second gun in the left hand do.</summary>
    public bool IsMirrored;

    /// <summary>False: it is not seen, but its shadow is.</summary>
    public bool IsVisible = true;

    /// <summary>Below 1 what stands behind it shines through.</summary>
    public float Opacity = 1;

    /// <summary>What shows of it where walls hide it.</summary>
    public HiddenLook? ThroughWalls;

    /// <summary>Light that the whole surface gives off.</summary>
    public Vector3 Glow;

    /// <summary>The light that reached it in a frame: several models and cameras share the work.</summary>
    internal int LitFrame = -1;
    internal Vector3 Above, Below;
    internal Vector4 SunAt;
}
