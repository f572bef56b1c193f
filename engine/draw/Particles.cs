using System.Numerics;

namespace Ironveil.Engine;

public enum ParticleShape
{
    /// <summary>Soft balls: dust, smoke, steam.</summary>
    Puff,

    /// <summary>Small solid splinters.</summary>
    Chip,

    /// <summary>An empty cartridge that tumbles; its size is its length.</summary>
    Shell,

    /// <summary>A star of light at a muzzle, along its way.</summary>
    Flash,

    /// <summary>A thin bright streak along its way, as long as its end size.</summary>
    Streak,

    /// <summary>A round light that faces the eye.</summary>
    Glow,

    /// <summary>A dark hole with a pale rim, flat on the surface that its way leaves.</summary>
    Mark,

    /// <summary>A dark cut, flat on the surface that its way leaves.</summary>
    Cut,
}

/// <summary>
/// Small short-lived things that an object sends out along its forward axis. Once out, they stay in the world when the
/// object moves. When they play and end is the same on every host; only hosts that draw know the single ones.
/// </summary>
public sealed class Particles : Component
{
    readonly List<Particle> living = [];
    double started = double.NegativeInfinity;
    double stopped = double.PositiveInfinity;
    int sent;

    /// <summary>When and where it was last seen in this run.</summary>
    (double Time, Vector3 Place)? seen;

    public ParticleShape Shape;

    /// <summary>Seconds during which it sends out particles.</summary>
    public float Duration = 1;

    /// <summary>Begins anew after its duration.</summary>
    public bool IsLooping;

    /// <summary>Seconds that a particle lives.</summary>
    public float Lifetime = 1;

    /// <summary>Particles sent out at once at the start of each round.</summary>
    public int Burst = 1;

    /// <summary>Further particles a second.</summary>
    public float Rate;

    /// <summary>Metres across at birth and at the end.</summary>
    public float Size = 0.1f;
    public float EndSize = 0.1f;

    /// <summary>Particles start within this distance of the object.</summary>
    public float Radius;

    /// <summary>Metres a second along the forward axis, and how far particles stray from it in degrees.</summary>
    public float Speed;
    public float Spread;

    /// <summary>Share of its speed that a particle loses in a second, as a rate: 3 stops it within about a second.</summary>
    public float Drag;

    /// <summary>Share of gravity that pulls them; below 0 they rise.</summary>
    public float Weight;

    public Color Color = Color.White;

    /// <summary>Metres from the eye within which puffs thin out; at half of that they are gone. For smoke that must not blind.</summary>
    public float ThinWithin;

    /// <summary>Starts when the object is shown.</summary>
    public bool StartsByItself = true;

    /// <summary>Whether new particles still come.</summary>
    public bool IsSending => IsActive && Clock.Now < stopped && (IsLooping || Clock.Now < started + Duration);

    internal List<Particle> Living => living;

    public void Play()
    {
        started = Clock.Now;
        stopped = double.PositiveInfinity;
        sent = 0;
        seen = null;
    }

    /// <summary>No new particles; the living ones stay to their end.</summary>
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

    /// <summary>Lets the old ones go and sends out what is due.</summary>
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
        // After a long halt only those are sent that would still live.
        sent = Math.Max(sent, due - Burst - (int)(Rate * Lifetime) - 1);
        // A steady stream is spread over the time and the way since the last frame: a fast object leaves a trail, not lumps.
        var (time, place) = IsLooping && Rate > 0 && seen is { } last && Clock.Now - last.Time < Lifetime ? last : (Clock.Now, Transform.Position);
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
                way = Vector3.Transform(forward, Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), Angles.Radians(Spread) * MathF.Sqrt(chance.NextSingle())));
        }

        var from = place + Anywhere() * (Radius * MathF.Cbrt(chance.NextSingle()));
        return new Particle(Math.Min(born, Clock.Now), from, way, Speed * (0.6f + 0.8f * chance.NextSingle()), chance.Next());
    }

    /// <summary>Where a particle is at an age.</summary>
    internal Vector3 PlaceOf(in Particle particle, float age)
    {
        var travelled = Drag > 0 ? (1 - MathF.Exp(-Drag * age)) / Drag : age;
        return particle.From + particle.Way * (particle.Speed * travelled) - new Vector3(0, Weight * Physics.Gravity * age * age / 2, 0);
    }
}

/// <summary>One of the things that an object sent out.</summary>
readonly record struct Particle(double Born, Vector3 From, Vector3 Way, float Speed, int Seed);
