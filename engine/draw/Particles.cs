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
    readonly List<Particle> living = [];
    double started = double.NegativeInfinity;
    double stopped = double.PositiveInfinity;
    int sent;

    /// <summary>The time and position of the last frame in the current run.</summary>
    (double Time, Vector3 Place)? seen;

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

    /// <summary>Diameter in metres at the start and at the end.</summary>
    public float Size = 0.1f;
    public float EndSize = 0.1f;

    /// <summary>Particles start within this distance of the object.</summary>
    public float Radius;

    /// <summary>Speed along the forward axis in metres per second, and the spread in degrees.</summary>
    public float Speed;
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
    public float ThinWithin;

    /// <summary>Whether it starts when the object is shown.</summary>
    public bool StartsByItself = true;

    /// <summary>Whether it still emits particles.</summary>
    public bool IsSending => IsActive && Clock.Now < stopped && (IsLooping || Clock.Now < started + Duration);

    internal List<Particle> Living => living;

    public void Play()
    {
        started = Clock.Now;
        stopped = double.PositiveInfinity;
        sent = 0;
        seen = null;
    }

    /// <summary>Stops emitting. Existing particles continue to their end.</summary>
    public void Stop() => stopped = Math.Min(stopped, Clock.Now);

    protected internal override void WhenEnabled()
    {
        EffectPainter.Shown.Add(this);
        if (StartsByItself)
            Play();
    }

    protected internal override void WhenDisabled()
    {
        EffectPainter.Shown.Remove(this);
        living.Clear();
        started = double.NegativeInfinity;
    }

    /// <summary>Removes old particles and emits new ones.</summary>
    internal void Update()
    {
        for (var i = living.Count - 1; i >= 0; i--)
        {
            if (Clock.Now - living[i].Born >= Lifetime)
                living.RemoveAt(i);
        }

        var playing = Math.Min(Clock.Now, stopped) - started;
        if (double.IsInfinity(playing) || playing < 0)
            return;

        var rounds = IsLooping ? (int)(playing / MathF.Max(Duration, 0.01f)) : 0;
        var due = (rounds + 1) * Burst + (int)(Rate * (IsLooping ? playing : Math.Min(playing, Duration)));
        // After a long pause, emit only those that would still be alive.
        sent = Math.Max(sent, due - Burst - (int)(Rate * Lifetime) - 1);
        // A steady stream is spread over the time and distance since the last frame, so that a fast object leaves a
        // trail instead of clumps.
        var (time, place) = IsLooping && Rate > 0 && seen is { } last && Clock.Now - last.Time < Lifetime
            ? last
            : (Clock.Now, Transform.Position);
        for (var count = due - sent; sent < due; sent++)
        {
            var share = 1 - (due - sent - 1f) / count;
            living.Add(Send(double.Lerp(time, Clock.Now, share), Vector3.Lerp(place, Transform.Position, share)));
        }

        seen = (Clock.Now, Transform.Position);
    }

    Particle Send(double born, Vector3 place)
    {
        var chance = Random.Shared;
        Vector3 Anywhere()
        {
            var up = chance.NextSingle() * 2 - 1;
            var (sin, cos) = MathF.SinCos(chance.NextSingle() * MathF.Tau);
            return new Vector3(cos * MathF.Sqrt(1 - up * up), up, sin * MathF.Sqrt(1 - up * up));
        }

        var forward = Transform.Forward;
        var way = forward;
        if (Spread > 0)
        {
            var axis = Vector3.Cross(forward, Anywhere());
            if (axis.LengthSquared() > 1e-6f)
                way = Vector3.Transform(forward, Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis),
                    Angles.Radians(Spread) * MathF.Sqrt(chance.NextSingle())));
        }

        var from = place + Anywhere() * (Radius * MathF.Cbrt(chance.NextSingle()));
        return new Particle(Math.Min(born, Clock.Now), from, way,
            Speed * (0.6f + 0.8f * chance.NextSingle()), chance.Next());
    }

    /// <summary>The position of a particle at an age in seconds.</summary>
    internal Vector3 PlaceOf(in Particle particle, float age)
    {
        var travelled = Drag > 0 ? (1 - MathF.Exp(-Drag * age)) / Drag : age;
        return particle.From + particle.Way * (particle.Speed * travelled)
            - new Vector3(0, Weight * Physics.Gravity * age * age / 2, 0);
    }
}

/// <summary>A single emitted particle.</summary>
readonly record struct Particle(double Born, Vector3 From, Vector3 Way, float Speed, int Seed);
