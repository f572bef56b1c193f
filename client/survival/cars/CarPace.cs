using System.Numerics;

namespace Ironveil.Client;

/// <summary>Lets the speed of the car above it be heard and seen: the engine climbs through its gears, and soil is thrown up.</summary>
public class CarPace : Component
{
    /// <summary>Metres a second: what each gear covers, and from where on there is dust.</summary>
    const float Gear = 11, Dusty = 5;

    /// <summary>Share of the car's speed that its dust keeps at first, so that the driver sees it rise.</summary>
    const float Draught = 0.75f;

    /// <summary>Share of the way to the right pitch that is made in a second, as a rate.</summary>
    const float Quickness = 8;

    public Particles[] Dust = [];

    readonly int soil = Layers.Named(PersonModel.LayerName.Ground);
    SurvivorCar? car;

    protected override void WhenCreated() => car = Owner.GetAbove<SurvivorCar>();

    protected override void AfterFrame()
    {
        if (car is null)
            return;

        var (speed, engine) = (car.Speed, car.EngineSound);
        if (engine.Enabled)
            engine.Pitch = float.Lerp(engine.Pitch, 0.9f + speed / Gear * 0.12f + speed % Gear / Gear * 0.45f, MathF.Min(1, Quickness * Clock.Delta));

        // From well above: speed presses the car deep into its springs.
        var isDusty = speed > Dusty && Physics.Ray(Transform.Position + Vector3.UnitY * 0.5f, -Vector3.UnitY, out var ground, 1.1f, PersonModel.ObjectLayer) && ground.Layer == soil;
        foreach (var dust in Dust)
        {
            dust.Speed = speed * Draught;
            if (!isDusty)
                dust.Stop();
            else if (!dust.IsSending)
                dust.Play();
        }
    }
}
