namespace Ironveil.Engine;

public enum ParticleShape
{
    /// <summary>Soft balls: dust, smoke, steam.</summary>
    Puff,

    /// <summary>Small solid splinters that fall.</summary>
    Chip,

    /// <summary>A star of light at a muzzle, along the object's forward axis.</summary>
    Flash,

    /// <summary>A thin bright streak that flies forward.</summary>
    Streak,

    /// <summary>A round light that faces the eye.</summary>
    Glow,

    /// <summary>A dark hole with a pale rim, flat on the surface that the object's forward axis leaves.</summary>
    Mark,

    /// <summary>A dark cut, flat on the surface that the object's forward axis leaves.</summary>
    Cut,
}

/// <summary>Small short-lived things that an object sends out.</summary>
public sealed class Particles : Component
{
    public ParticleShape Shape;

    /// <summary>Seconds during which it sends out particles.</summary>
    public float Duration = 1;

    /// <summary>Begins anew after its duration.</summary>
    public bool IsLooping;

    /// <summary>Seconds that a particle lives.</summary>
    public float Lifetime = 1;

    /// <summary>Particles sent out at once at the start.</summary>
    public int Burst = 1;

    /// <summary>Further particles a second.</summary>
    public float Rate;

    /// <summary>Metres across at birth and at the end.</summary>
    public float Size = 0.1f;
    public float EndSize = 0.1f;

    /// <summary>Metres a second along the forward axis, and how far particles stray from it in degrees.</summary>
    public float Speed;
    public float Spread;

    /// <summary>Share of gravity that pulls them.</summary>
    public float Weight;

    public Color Color = Color.White;

    /// <summary>Starts when the object is shown.</summary>
    public bool StartsByItself = true;

    [NotStored] public bool IsSending;

    public void Play()
    {
    }

    /// <summary>No new particles; the living ones stay to their end.</summary>
    public void Stop()
    {
    }
}
