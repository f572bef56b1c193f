using System.Numerics;

namespace Ironveil.Client;

/// <summary>Points to the safe zone from the edge of the screen, while the player is outside.</summary>
public class Survivor_MagneticArrow : Component
{
    const float width_Half = 960, height_Half = 540;

    /// <summary>The overlay's opacity at its most and least, and what of it goes in a second.</summary>
    const float Densest = 0.5f, Faintest = 0.1f, colorSpeed = 30;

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
        // Each frame starts it at its densest, and takes that frame's share away.
        MagImgae.Color = Haze with { A = MathF.Max(Faintest, MathF.Round(Densest - colorSpeed * Clock.Delta, 1)) };
    }

    /// <param name="angle">Degrees to the left.</param>
    void PointTo(float angle)
    {
        var (sin, cos) = MathF.SinCos(Angles.Radians(angle + 90));
        var toEdge = MathF.Min(width_Half / MathF.Abs(cos), height_Half / MathF.Abs(sin));
        Arrow.LocalPosition = new Vector3(cos, sin, 0) * (toEdge - 0.7f * Arrow.Height);
        Arrow.LocalEuler = new Vector3(0, 0, angle);
    }
}
