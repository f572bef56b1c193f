namespace Ironveil.Engine;

/// <summary>
/// Plays a sound from the position of its object. Whether it is playing depends only on the sound's length and the
/// engine's clock, not on the device.
/// </summary>
public sealed class SoundSource : Component
{
    [Stored] Sound? clip;
    [Stored] float volume = 1;
    [Stored] float pitch = 1;

    /// <summary>The game time at which it last started or changed its pitch.</summary>
    double startTime;

    /// <summary>The position in the sound at that time, in seconds.</summary>
    double startPosition;
    bool isStarted;

    public bool PlayOnEnable;
    public bool Loop;

    /// <summary>0 is heard equally everywhere, 1 comes from the position of the object.</summary>
    public float SpatialBlend;
    public float MaxDistance = 50;

    /// <summary>Whether the volume falls linearly to zero at the maximum distance.</summary>
    public bool LinearRollOff;

    /// <summary>Its current playback in the mixer. Only the sound board uses it.</summary>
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

    /// <summary>From 0 to 1.</summary>
    public float Volume
    {
        get => volume;
        set => volume = value;
    }

    /// <summary>1 plays as recorded, 2 an octave higher and in half the time.</summary>
    public float Pitch
    {
        get => pitch;
        set
        {
            startPosition = Position;
            startTime = Clock.Now;
            pitch = Math.Clamp(value, 0.01f, 10);
        }
    }

    /// <summary>How many seconds of the sound have been played.</summary>
    public double Position => isStarted ? startPosition + (Clock.Now - startTime) * pitch : 0;

    public bool IsPlaying => isStarted && IsActive && clip is not null && (Loop || Position < clip.Length);

    public void Play() => Play(0);

    /// <summary>Plays the sound, starting at an offset in seconds.</summary>
    public void Play(float offset)
    {
        if (clip is null || !IsActive)
            return;

        startPosition = Math.Clamp(offset, 0, clip.Length);
        startTime = Clock.Now;
        isStarted = true;
        SoundBoard.OnStarted(this);
    }

    public void Stop() => isStarted = false;

    protected internal override void WhenEnabled()
    {
        if (PlayOnEnable)
            Play();
    }

    protected internal override void WhenDisabled() => Stop();
}
