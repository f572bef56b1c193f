using System.Numerics;

namespace Ironveil.Client;

/// <summary>Points to the safe zone from the edge of the screen, while the player is outside.</summary>
public class Survivor_MagneticArrow : Component
{
    /// <summary>
    /// How far the arrow goes from the middle of the screen: to the sides, up and down. It stays clear of the clock
    /// and its warnings at the top, and of the items and weapons at the bottom.
    /// </summary>
    const float SideReach = 904, UpReach = 308, DownReach = 190;

    /// <summary>The overlay's opacity at its most and least, and by how much it changes in a second.</summary>
    const float Densest = 0.5f, Faintest = 0.1f, colorSpeed = 0.3f;

    static readonly Color Haze = new(0.627451f, 0.8f, 0.20784314f);

    /// <summary>It points upwards.</summary>
    public UiRect Arrow = null!;

    /// <summary>Shown while the player stands outside and takes damage.</summary>
    public SceneObject MagDamage = null!;
    public Image MagImgae = null!;

    /// <summary>The zone hurts by now.</summary>
    [NotStored] public bool CanTurnOnMagDamage;

    Transform? PlayerTransform, Magnetic;

    protected override void WhenCreated() => MagDamage.SetActive(false);

    /// <summary>True while the player or the zone is missing.</summary>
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

        var way = Magnetic!.Position - PlayerTransform!.Position;
        var isOutside = way.Length() >= Survivor_Status.instance.GetMagneticRadius();
        Arrow.Owner.SetActive(isOutside);
        MagDamage.SetActive(isOutside && CanTurnOnMagDamage);
        if (!isOutside)
            return;

        PointTo(KXO_Math.instance.GetAngleByTwoVector(new Vector2(way.X, way.Z), new Vector2(PlayerTransform.Forward.X, PlayerTransform.Forward.Z)));
        MagImgae.Color = Haze with { A = PulsingOpacity() };
    }

    /// <summary>Rises and falls evenly, whatever the frame rate.</summary>
    static float PulsingOpacity()
    {
        const float range = Densest - Faintest;
        var way = (float)(Clock.Now * colorSpeed % (2 * range));
        return Faintest + MathF.Abs(way - range);
    }

    /// <param name="angle">Degrees to the left.</param>
    void PointTo(float angle)
    {
        var (sin, cos) = MathF.SinCos(Angles.Radians(angle + 90));
        var toEdge = 1 / new Vector2(cos / SideReach, sin / (sin > 0 ? UpReach : DownReach)).Length();
        Arrow.LocalPosition = new Vector3(cos, sin, 0) * toEdge;
        Arrow.LocalEuler = new Vector3(0, 0, angle);
    }
}
