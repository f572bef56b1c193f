namespace Ironveil.Engine;

/// <summary>An eye in the scene; draws into the window or into a texture.</summary>
public sealed class Camera : Component
{
    /// <summary>How many times farther than the near plane a depth buffer can still tell surfaces apart.</summary>
    const float DepthRange = 15_000;

    /// <summary>Vertical angle in degrees.</summary>
    public float FieldOfView = 60;

    /// <summary>In metres. It is drawn a little farther away where the depth buffer can't hold <see cref="Far"/> otherwise.</summary>
    public float Near = 0.08f;
    public float Far = 400;

    /// <summary>Layers that it sees, as bits.</summary>
    public int Mask = -1;

    /// <summary>For templates: the names of the only layers that it sees.</summary>
    public string Only
    {
        set => Mask = Layers.Mask(value.Split(' '));
    }

    /// <summary>For templates: the names of the layers that it does not see.</summary>
    public string Without
    {
        set => Mask = ~Layers.Mask(value.Split(' '));
    }

    /// <summary>Where it draws to; none for the window.</summary>
    [Optional] public ViewTexture? Target;

    /// <summary>Cameras with a lower depth draw first.</summary>
    public int Depth;

    /// <summary>
    /// Draws only models, with its own angle and always in front of what the cameras below it drew: hands and weapon of
    /// the player.
    /// </summary>
    public bool IsOverlay;

    /// <summary>Without sky and map the picture is see-through where no model stands.</summary>
    public bool ShowsWorld = true;

    /// <summary>
    /// The scene is composed for the screens that lie over it: in a window that is narrower than they are, it shrinks with
    /// them.
    /// </summary>
    public bool FitsScreens;

    /// <summary>Metres within which foliage is left out, so that a camera behind a vehicle can pass through the crown of a tree.</summary>
    [NotStored] public float FoliageGap;

    /// <summary>All cameras that draw now.</summary>
    internal static readonly List<Camera> Shown = [];

    /// <summary>The shown camera that draws the scene into the window.</summary>
    public static Camera? Main => SceneObject.FindByTag("MainCamera")?.Get<Camera>();

    internal Eye ToEye(float aspect, float leastFar = 0)
    {
        const float wide = DesignView.Width / DesignView.Height;
        var angle = FitsScreens && aspect < wide
            ? 2 * Angles.Degrees(MathF.Atan(MathF.Tan(Angles.Radians(FieldOfView / 2)) * wide / aspect))
            : FieldOfView;
        var far = MathF.Max(Far, leastFar);
        var near = MathF.Max(Near, far / DepthRange);
        return new Eye(Transform.Position, Transform.Rotation, angle, aspect, near, far) { FoliageGap = FoliageGap };
    }

    protected internal override void WhenEnabled() => Shown.Add(this);

    protected internal override void WhenDisabled() => Shown.Remove(this);
}
