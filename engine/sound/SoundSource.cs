namespace Ironveil.Engine;

/// <summary>
/// Plays a sound from its object. Whether it plays follows from the sound's length and the engine's clock; the
/// device only makes it heard.
/// </summary>
public sealed class SoundSource : Component
{
    [Stored] Sound? clip;
    [Stored] float volume = 1;
    [Stored] float pitch = 1;
    double endsAt = double.NegativeInfinity;

    public bool PlayOnEnable;
    public bool Loop;

    /// <summary>0 is heard equally everywhere, 1 comes from the place of the object.</summary>
    public float SpatialBlend;
    public float MaxDistance = 50;

    /// <summary>Fades evenly up to the greatest distance, instead of with the distance itself.</summary>
    public bool LinearRollOff;

    public Sound? Clip
    {
        get => clip;
        set => clip = value;
    }

    public float Volume
    {
        get => volume;
        set => volume = value;
    }

    public float Pitch
    {
        get => pitch;
        set => pitch = value;
    }

    public bool IsPlaying => IsActive && clip is not null && (Clock.Now < endsAt || Loop && endsAt > 0);

    public void Play() => Play(0);

    /// <summary>Plays from the start, less so many seconds.</summary>
    public void Play(float offset)
    {
        if (clip is not null)
            endsAt = Clock.Now + (clip.Length - offset) / Math.Max(0.01f, pitch);
    }

    public void Stop() => endsAt = double.NegativeInfinity;

    protected internal override void WhenEnabled()
    {
        if (PlayOnEnable)
            Play();
    }

    protected internal override void WhenDisabled() => Stop();
}
