using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// Lets a car's speed be heard and seen: the engine climbs through its gears, and soil is thrown up. It goes by the way
/// that its object makes, since a car that another client drives has no velocity here.
/// </summary>
public class CarPace : Component
{
    /// <summary>Metres a second: what each gear covers, from where on there is dust, and what no car drives.</summary>
    const float Gear = 11, Dusty = 5, Leap = 90;

    /// <summary>Share of the way to the true speed and pitch that is made in a second, as a rate.</summary>
    const float Quickness = 8;

    [Optional] public SoundSource? Engine;
    public Particles[] Dust = [];

    readonly int soil = Layers.Named(PersonModel.LayerName.Ground);
    Vector3 last;
    float speed;

    protected override void AfterFrame()
    {
        var (way, share) = (Vector3.Distance(last, Transform.Position), MathF.Min(1, Quickness * Clock.Delta));
        last = Transform.Position;
        if (way < Leap * Clock.Delta)
            speed = float.Lerp(speed, way / Clock.Delta, share);

        if (Engine is { Enabled: true })
            Engine.Pitch = float.Lerp(Engine.Pitch, 0.9f + speed / Gear * 0.12f + speed % Gear / Gear * 0.45f, share);

        var isDusty = speed > Dusty && Physics.Ray(last, -Vector3.UnitY, out var ground, 0.6f, PersonModel.ObjectLayer) && ground.Layer == soil;
        foreach (var dust in Dust)
        {
            if (!isDusty)
                dust.Stop();
            else if (!dust.IsSending)
                dust.Play();
        }
    }
}
