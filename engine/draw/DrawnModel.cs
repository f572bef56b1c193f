using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A moving object, such as a figure or a weapon, as the renderer sees it. Its owner keeps it up to date and adds it
/// to <see cref="SceneRenderer.Models"/> while it is shown. The renderer only reads it.
/// </summary>
sealed class DrawnModel
{
    /// <summary>The maximum number of bones per mesh.</summary>
    public const int MaxBones = 32;

    /// <summary>The maximum number of <see cref="Links"/>.</summary>
    public const int MaxLinks = 16;

    /// <summary>The version with all small parts.</summary>
    public DrawMesh? Near;

    /// <summary>The version for larger distances.</summary>
    public DrawMesh? Far;

    /// <summary>A simple shape that casts the shadow; null if it casts none.</summary>
    public DrawMesh? Shadow;

    /// <summary>The near version is drawn up to this distance in metres. Zooming in extends it.</summary>
    public float NearDistance = 8;

    /// <summary>The transformation from the space of each bone to the world, by bone number.</summary>
    public readonly Matrix4x4[] Bones = new Matrix4x4[MaxBones];

    public int BoneCount = 1;

    /// <summary>
    /// Additional transformations for models that are seen from close up. Corners near a joint follow one of these and
    /// their own bone, so that the surface bends smoothly.
    /// </summary>
    public Matrix4x4[] Links = [];

    /// <summary>The point on the ground below the model.</summary>
    public Vector3 Foot;

    /// <summary>How far the model extends sideways from there, in metres.</summary>
    public float Reach = 1.2f;

    /// <summary>How far the model extends upwards from there, in metres.</summary>
    public float Height = 2;

    /// <summary>Another model whose lighting it shares. For a weapon, this is the figure that holds it.</summary>
    public DrawnModel? LightingSource;

    /// <summary>The layer number, for the masks of the cameras.</summary>
    public int Layer;

    /// <summary>
    /// Colours for surfaces with a slot. Slot 0 keeps the surface's own colour, slot 1 is the team colour and slot 2
    /// the cloth. From a distance the cloth turns into the team colour, so that friend and foe can be told apart.
    /// </summary>
    public readonly Vector3[] SlotColors = [Vector3.One, Vector3.One, Vector3.One, Vector3.One];

    /// <summary>Whether the team colour gets stronger with distance, and a dark outline is drawn when near.</summary>
    public bool IsFigure;

    /// <summary>Whether it is lit by lamps around the camera instead of the light of the scene.</summary>
    public bool IsPreview;

    /// <summary>Whether its bones mirror the model, like those of a second gun in the left hand.</summary>
    public bool IsMirrored;

    /// <summary>If false, only its shadow is drawn.</summary>
    public bool IsVisible = true;

    /// <summary>Below 1 it is transparent.</summary>
    public float Opacity = 1;

    /// <summary>How it appears behind walls.</summary>
    public HiddenLook? ThroughWalls;

    /// <summary>Light that the whole surface emits.</summary>
    public Vector3 Glow;

    public bool HasGloss = true;

    /// <summary>Whether its surfaces have their own colours. Otherwise all but the team colour is grey.</summary>
    public bool HasColors = true;

    /// <summary>
    /// The frame in which its lighting was computed, since several models and cameras share the result.
    /// </summary>
    internal int LitFrame = -1;

    /// <summary>The light from the upper and from the lower half of the surroundings.</summary>
    internal Vector3 Above, Below;

    /// <summary>The visible fraction of the sun at four heights above the foot.</summary>
    internal Vector4 SunAt;
}
