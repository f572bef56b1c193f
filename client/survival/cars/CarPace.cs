using System.Numerics;

namespace Ironveil.Client;

/// <summary>The effects of a car's speed: the sound of the engine and its gears, and dust.</summary>
public class CarPace : Component
{
    /// <summary>The speed range of each gear in metres per second.</summary>
    const float GearRange = 11;

    /// <summary>The speed from which there is dust, in metres per second.</summary>
    const float MinDustSpeed = 5;

    /// <summary>The fraction of the car's speed that the dust has at first, so that the driver can see it.</summary>
    const float DustSpeedFactor = 0.75f;

    /// <summary>How quickly the pitch of the engine follows the speed, per second.</summary>
    const float PitchRate = 8;

    public Particles[] Dust = [];

    readonly int groundLayer = Layers.NumberOf(PersonModel.LayerName.Ground);
    SurvivorCar? car;

    protected override void WhenCreated() => car = Owner.GetAbove<SurvivorCar>();

    protected override void AfterFrame()
    {
        if (car is null)
            return;

        var speed = car.Speed;
        if (car.EngineSound.Enabled)
            UpdatePitch(car.EngineSound, speed);

        var isDusty = speed > MinDustSpeed && IsOnSoil();
        foreach (var dust in Dust)
        {
            dust.Speed = speed * DustSpeedFactor;
            if (!isDusty)
                dust.Stop();
            else if (!dust.IsEmitting)
                dust.Play();
        }
    }

    /// <summary>The pitch rises within each gear, and a little from gear to gear.</summary>
    static void UpdatePitch(SoundSource engine, float speed)
    {
        const float idlePitch = 0.9f, risePerGear = 0.12f, riseWithinGear = 0.45f;
        var gears = speed / GearRange;
        var pitch = idlePitch + gears * risePerGear + gears % 1 * riseWithinGear;
        engine.Pitch = float.Lerp(engine.Pitch, pitch, MathF.Min(1, PitchRate * Clock.Delta));
    }

    bool IsOnSoil()
    {
        // Start well above the ground, because speed presses the car down into its springs.
        var start = Transform.Position + Vector3.UnitY * 0.5f;
        return Physics.Ray(start, -Vector3.UnitY, out var ground, 1.1f, PersonModel.ObjectLayer)
            && ground.Layer == groundLayer;
    }
}
