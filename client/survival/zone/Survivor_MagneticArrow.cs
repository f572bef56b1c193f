using System.Numerics;

namespace Ironveil.Client;

/// <summary>The arrow at the edge of the screen that points to the safe zone while the player is outside.</summary>
public class Survivor_MagneticArrow : Component
{
    /// <summary>
    /// The maximum distance of the arrow from the centre of the screen: horizontally, up and down. It stays clear of
    /// the clock and its warnings at the top, and of items and weapons at the bottom.
    /// </summary>
    const float MaxSideways = 904, MaxUp = 308, MaxDown = 190;

    /// <summary>The maximum and minimum opacity of the overlay, and its change per second.</summary>
    const float MaxOpacity = 0.5f, MinOpacity = 0.1f, colorSpeed = 0.3f;

    static readonly Color Haze = new(0.627451f, 0.8f, 0.20784314f);

    /// <summary>Points upwards when it isn't rotated.</summary>
    public UiRect Arrow = null!;

    /// <summary>Shown while the player is outside and takes damage.</summary>
    public SceneObject MagDamage = null!;
    public Image MagImgae = null!;

    /// <summary>Whether the zone already does damage.</summary>
    [NotStored] public bool CanTurnOnMagDamage;

    Transform? PlayerTransform, Magnetic;

    protected override void WhenCreated() => MagDamage.SetActive(false);

    /// <summary>Finds the player and the zone. Returns true if one of them is missing.</summary>
    bool CheckTransform()
    {
        PlayerTransform = Character.MyPlayer.OrNull()?.Transform;
        Magnetic = Ingame.Instance.OrNull()?.Magnetic.OrNull()?.Transform;
        return PlayerTransform is null || Magnetic is null;
    }

    protected override void EveryFrame()
    {
        if (CheckTransform())
            return;

        var offset = Magnetic!.Position - PlayerTransform!.Position;
        var isOutside = offset.Length() >= Survivor_Status.instance.GetMagneticRadius();
        Arrow.Owner.SetActive(isOutside);
        MagDamage.SetActive(isOutside && CanTurnOnMagDamage);
        if (!isOutside)
            return;

        var toZone = new Vector2(offset.X, offset.Z);
        var forward = new Vector2(PlayerTransform.Forward.X, PlayerTransform.Forward.Z);
        PointTo(KXO_Math.instance.GetAngleByTwoVector(toZone, forward));
        MagImgae.Color = Haze with { A = PulsingOpacity() };
    }

    /// <summary>Rises and falls evenly at every frame rate.</summary>
    static float PulsingOpacity()
    {
        const float range = MaxOpacity - MinOpacity;
        var offset = (float)(Clock.Now * colorSpeed % (2 * range));
        return MinOpacity + MathF.Abs(offset - range);
    }

    /// <param name="angle">In degrees to the left.</param>
    void PointTo(float angle)
    {
        var (sin, cos) = MathF.SinCos(Angles.Radians(angle + 90));
        // The arrow moves along an ellipse.
        var maxVertical = sin > 0 ? MaxUp : MaxDown;
        var distance = 1 / new Vector2(cos / MaxSideways, sin / maxVertical).Length();
        Arrow.LocalPosition = new Vector3(cos, sin, 0) * distance;
        Arrow.LocalEuler = new Vector3(0, 0, angle);
    }
}
