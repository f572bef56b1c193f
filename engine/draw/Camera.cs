using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Draws the scene into the window or into a texture.</summary>
public sealed class Camera : Component
{
    /// <summary>The largest ratio of far to near plane at which a depth buffer can still tell surfaces apart.</summary>
    const float DepthRange = 15_000;

    const float DesignAspect = DesignView.Width / DesignView.Height;

    /// <summary>The widest shape of a window that shows more at the sides, see <see cref="LimitsWidth"/>.</summary>
    const float WidestAspect = 21 / 9f;

    /// <summary>The vertical field of view in degrees.</summary>
    public float FieldOfView = 60;

    /// <summary>
    /// In metres. The near plane moves farther away if the depth buffer could not reach <see cref="Far"/> otherwise, and
    /// closer in wide windows, so that its corners don't reach into walls.
    /// </summary>
    public float Near = 0.08f;
    public float Far = 400;

    /// <summary>The layers that are drawn, as bits.</summary>
    public int Mask = -1;

    /// <summary>For templates: the names of the only layers that are drawn.</summary>
    public string Only
    {
        set => Mask = Layers.Mask(value.Split(' '));
    }

    /// <summary>For templates: the names of the layers that are not drawn.</summary>
    public string Without
    {
        set => Mask = ~Layers.Mask(value.Split(' '));
    }

    /// <summary>The texture to draw to, or null for the window.</summary>
    [Optional] public ViewTexture? Target;

    /// <summary>Cameras with a lower depth draw first.</summary>
    public int Depth;

    /// <summary>
    /// Draws only models, with its own field of view and always in front of what the cameras below it have drawn.
    /// Used for the player's hands and weapon.
    /// </summary>
    public bool IsOverlay;

    /// <summary>
    /// If false, neither sky nor map is drawn, and the picture is transparent where there is no model.
    /// </summary>
    public bool ShowsWorld = true;

    /// <summary>The scene is composed for the screens on top of it. In a narrow window it shrinks with them.</summary>
    public bool FitsScreens;

    /// <summary>
    /// A wide window shows more at the sides. With this, one that is wider than 21:9 shows as much as that, and less
    /// above and below.
    /// </summary>
    public bool LimitsWidth;

    /// <summary>
    /// Foliage within this distance in metres is left out, so that the camera behind a vehicle can pass through
    /// trees.
    /// </summary>
    [NotStored] public float FoliageGap;

    /// <summary>All active cameras.</summary>
    internal static readonly List<Camera> Active = [];

    /// <summary>The active camera that draws the scene into the window.</summary>
    public static Camera? Main => SceneObject.FindByTag("MainCamera")?.Get<Camera>();

    internal Eye ToEye(float aspect, float minimumFar = 0)
    {
        var halfHeight = MathF.Tan(Angles.Radians(FieldOfView / 2));
        // In both cases, the horizontal field of view stays the same.
        if (FitsScreens && aspect < DesignAspect)
            halfHeight *= DesignAspect / aspect;
        else if (LimitsWidth && aspect > WidestAspect)
            halfHeight *= WidestAspect / aspect;

        // The distance to the corners of the near plane, relative to the plane's own distance.
        float CornerDistance(float shape) => new Vector3(halfHeight * shape, halfHeight, 1).Length();
        var near = Near * MathF.Min(1, CornerDistance(DesignAspect) / CornerDistance(aspect));
        var far = MathF.Max(Far, minimumFar);
        near = MathF.Max(near, far / DepthRange);
        var angle = 2 * Angles.Degrees(MathF.Atan(halfHeight));
        return new Eye(Transform.Position, Transform.Rotation, angle, aspect, near, far) { FoliageGap = FoliageGap };
    }

    protected internal override void WhenEnabled() => Active.Add(this);

    protected internal override void WhenDisabled() => Active.Remove(this);
}
