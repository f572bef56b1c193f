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

    /// <summary>Clock and place in the sound, in seconds, when it last started or changed its pitch.</summary>
    double since;
    double from;
    bool isStarted;

    public bool PlayOnEnable;
    public bool Loop;

    /// <summary>0 is heard equally everywhere, 1 comes from the place of the object.</summary>
    public float SpatialBlend;
    public float MaxDistance = 50;

    /// <summary>Fades evenly up to the greatest distance, instead of with the distance itself.</summary>
    public bool LinearRollOff;

    /// <summary>The playing that the loudspeakers know of; the board keeps it.</summary>
    internal Voice? Voice;

    public Sound? Clip
    {
        get => clip;
        set
        {
            if (clip == value)
                return;

            Stop();
            clip = value;
        }
    }

    /// <summary>0 to 1.</summary>
    public float Volume
    {
        get => volume;
        set => volume = value;
    }

    /// <summary>1 plays as written, 2 an octave higher and in half the time.</summary>
    public float Pitch
    {
        get => pitch;
        set
        {
            (from, since) = (Position, Clock.Now);
            pitch = Math.Clamp(value, 0.01f, 10);
        }
    }

    /// <summary>Seconds of the sound that were played.</summary>
    public double Position => isStarted ? from + (Clock.Now - since) * pitch : 0;

    public bool IsPlaying => isStarted && IsActive && clip is not null && (Loop || Position < clip.Length);

    public void Play() => Play(0);

    /// <summary>Plays from that many seconds on.</summary>
    public void Play(float offset)
    {
        if (clip is null || !IsActive)
            return;

        (from, since, isStarted) = (Math.Clamp(offset, 0, clip.Length), Clock.Now, true);
        SoundBoard.Started(this);
    }

    public void Stop() => isStarted = false;

    protected internal override void WhenEnabled()
    {
        if (PlayOnEnable)
            Play();
    }

    protected internal override void WhenDisabled() => Stop();
}
