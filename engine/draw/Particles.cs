using System.Numerics;

namespace Ironveil.Engine;

public enum ParticleShape
{
    /// <summary>Soft balls: dust, smoke, steam.</summary>
    Puff,

    /// <summary>Small solid splinters.</summary>
    Chip,

    /// <summary>An empty cartridge that tumbles. Its size is its length.</summary>
    Shell,

    /// <summary>A star-shaped light at a muzzle, along its direction.</summary>
    Flash,

    /// <summary>A thin bright streak along its direction, as long as its end size.</summary>
    Streak,

    /// <summary>A round light that faces the camera.</summary>
    Glow,

    /// <summary>A dark hole with a pale rim, flat on the surface.</summary>
    Mark,

    /// <summary>A dark cut, flat on the surface.</summary>
    Cut,
}

/// <summary>
/// Small short-lived particles that an object emits along its forward axis. Emitted particles stay in the world when
/// the object moves. Start and end are the same on every host, but only hosts that draw simulate single particles.
/// </summary>
public sealed class Particles : Component
{
    readonly List<Particle> particles = [];
    double started = double.NegativeInfinity;
    double stopped = double.PositiveInfinity;

    /// <summary>The number of particles emitted since the start.</summary>
    int emitted;

    /// <summary>The time and position of the last frame in the current run.</summary>
    (double Time, Vector3 Position)? lastUpdate;

    public ParticleShape Shape;

    /// <summary>How long it emits particles, in seconds.</summary>
    public float Duration = 1;

    /// <summary>Whether it starts again after its duration.</summary>
    public bool IsLooping;

    /// <summary>Life of a particle in seconds.</summary>
    public float Lifetime = 1;

    /// <summary>The number of particles emitted at once at the start of each run.</summary>
    public int Burst = 1;

    /// <summary>Additional particles per second.</summary>
    public float Rate;

    /// <summary>The diameter at the start in metres.</summary>
    public float Size = 0.1f;

    /// <summary>The diameter at the end in metres.</summary>
    public float EndSize = 0.1f;

    /// <summary>Particles start within this distance of the object.</summary>
    public float Radius;

    /// <summary>The speed along the forward axis in metres per second.</summary>
    public float Speed;

    /// <summary>The spread in degrees.</summary>
    public float Spread;

    /// <summary>How quickly particles slow down, as a rate: 3 stops them within about a second.</summary>
    public float Drag;

    /// <summary>The fraction of gravity that acts on particles. Below 0 they rise.</summary>
    public float Weight;

    public Color Color = Color.White;

    /// <summary>
    /// Puffs get thinner within this distance of the camera, in metres, and disappear at half of it. For smoke that
    /// must not block the view.
    /// </summary>
    public float FadeNearDistance;

    /// <summary>Whether it starts when the object is shown.</summary>
    public bool StartsWhenShown = true;

    /// <summary>Whether it still emits particles.</summary>
    public bool IsEmitting => IsActive && Clock.Now < stopped && (IsLooping || Clock.Now < started + Duration);

    internal List<Particle> Living => particles;

    public void Play()
    {
        started = Clock.Now;
        stopped = double.PositiveInfinity;
        emitted = 0;
        lastUpdate = null;
    }

    /// <summary>Stops emitting. Existing particles continue to their end.</summary>
    public void Stop() => stopped = Math.Min(stopped, Clock.Now);

    protected internal override void WhenEnabled()
    {
        EffectPainter.Active.Add(this);
        if (StartsWhenShown)
            Play();
    }

    protected internal override void WhenDisabled()
    {
        EffectPainter.Active.Remove(this);
        particles.Clear();
        started = double.NegativeInfinity;
    }

    /// <summary>Removes old particles and emits new ones.</summary>
    internal void Update()
    {
        for (var i = particles.Count - 1; i >= 0; i--)
        {
            if (Clock.Now - particles[i].Born >= Lifetime)
                particles.RemoveAt(i);
        }

        var playing = Math.Min(Clock.Now, stopped) - started;
        if (double.IsInfinity(playing) || playing < 0)
            return;

        // The number of particles that should have been emitted by now.
        var finishedRuns = IsLooping ? (int)(playing / MathF.Max(Duration, 0.01f)) : 0;
        var due = (finishedRuns + 1) * Burst + (int)(Rate * (IsLooping ? playing : Math.Min(playing, Duration)));
        // After a long pause, emit only those that would still be alive.
        emitted = Math.Max(emitted, due - Burst - (int)(Rate * Lifetime) - 1);
        // A steady stream is spread over the time and distance since the last frame, so that a fast object leaves a
        // trail instead of clumps.
        var time = Clock.Now;
        var position = Transform.Position;
        var isSteady = IsLooping && Rate > 0;
        if (isSteady && lastUpdate is { } last && Clock.Now - last.Time < Lifetime)
            (time, position) = last;

        var count = due - emitted;
        for (; emitted < due; emitted++)
        {
            // The last particle is emitted now.
            var fraction = 1 - (due - emitted - 1f) / count;
            var born = double.Lerp(time, Clock.Now, fraction);
            particles.Add(Emit(born, Vector3.Lerp(position, Transform.Position, fraction)));
        }

        lastUpdate = (Clock.Now, Transform.Position);
    }

    Particle Emit(double born, Vector3 position)
    {
        var random = Random.Shared;
        Vector3 RandomDirection()
        {
            var up = random.NextSingle() * 2 - 1;
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            return new Vector3(cos * MathF.Sqrt(1 - up * up), up, sin * MathF.Sqrt(1 - up * up));
        }

        var forward = Transform.Forward;
        var direction = forward;
        if (Spread > 0)
        {
            var axis = Vector3.Cross(forward, RandomDirection());
            if (axis.LengthSquared() > 1e-6f)
            {
                var angle = Angles.Radians(Spread) * MathF.Sqrt(random.NextSingle());
                var turn = Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), angle);
                direction = Vector3.Transform(forward, turn);
            }
        }

        var from = position + RandomDirection() * (Radius * MathF.Cbrt(random.NextSingle()));
        return new Particle(Math.Min(born, Clock.Now), from, direction,
            Speed * (0.6f + 0.8f * random.NextSingle()), random.Next());
    }

    /// <summary>The position of a particle at an age in seconds.</summary>
    internal Vector3 PositionOf(in Particle particle, float age)
    {
        var travelled = Drag > 0 ? (1 - MathF.Exp(-Drag * age)) / Drag : age;
        return particle.From + particle.Direction * (particle.Speed * travelled)
            - new Vector3(0, Weight * Physics.Gravity * age * age / 2, 0);
    }
}

/// <summary>A single emitted particle.</summary>
readonly record struct Particle(double Born, Vector3 From, Vector3 Direction, float Speed, int Seed);
