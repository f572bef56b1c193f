using System.Numerics;

namespace Ironveil.Client;

/// <summary>The effects of a car's speed: the sound of the engine and its gears, and dust.</summary>
public class CarPace : Component
{
    /// <summary>The speed range of each gear, and the speed from which there is dust, in metres per second.</summary>
    const float Gear = 11, Dusty = 5;

    /// <summary>How much of the car's speed the dust keeps at first, so that the driver can see it.</summary>
    const float Draught = 0.75f;

    /// <summary>How quickly the pitch of the engine follows the speed, as a rate.</summary>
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
            engine.Pitch = float.Lerp(engine.Pitch, 0.9f + speed / Gear * 0.12f + speed % Gear / Gear * 0.45f,
                MathF.Min(1, Quickness * Clock.Delta));

        // Start well above the ground, because speed presses the car down into its springs.
        var isDusty = speed > Dusty && Physics.Ray(Transform.Position + Vector3.UnitY * 0.5f, -Vector3.UnitY,
            out var ground, 1.1f, PersonModel.ObjectLayer) && ground.Layer == soil;
        foreach (var dust in Dust)
        {
            dust.Speed = speed * Draught;
            if (!isDusty)
                dust.Stop();
            else if (!dust.IsEmitting)
                dust.Play();
        }
    }
}
