namespace Ironveil.Client;

/// <summary>An effect or a sound of a match. It plays when it is given its clip, and goes back to the pool by itself.</summary>
public class Effect : Pooling
{
    /// <summary>Whose volume setting counts.</summary>
    public enum SoundType
    {
        /// <summary>Its own.</summary>
        None = 0,

        /// <summary>That of the radio and the announcer.</summary>
        Radio = 1,
    }

    /// <summary>Plays until somebody takes it away.</summary>
    public bool m_loop;

    /// <summary>Seconds after which it ends; 0 for its natural length.</summary>
    public float m_playTimeForLoop;

    [Optional] public Sound? AudioClip_;

    /// <summary>Heard from where it is.</summary>
    public bool m_3dSound;

    /// <summary>Fades evenly with the distance.</summary>
    public bool Linear;

    /// <summary>Its parts can be left out.</summary>
    public bool isCanTurnOff;

    public SoundType _Type { get; set; }

    /// <summary>The one way to effects and sounds.</summary>
    /// <param name="effect">A template of the folder Effect.</param>
    /// <param name="sound">A clip of the folder Sound; empty for none.</param>
    /// <param name="tra">Where it hangs; null for the pool's holder.</param>
    /// <param name="offset">Seconds into the clip; below 0 seconds of delay.</param>
    /// <param name="search">Take a hidden one where there is one.</param>
    /// <param name="openEffect">Show the parts of an effect that can be turned off.</param>
    public static Effect? Create(string effect, string sound = "", Transform? tra = null, float offset = 0,
        SoundType soundType = SoundType.None, bool search = true, bool openEffect = true) => null;

    public void SetClip(Sound? clip)
    {
    }

    public void SetVolume(float value)
    {
    }

    /// <summary>Metres at which it is no longer heard.</summary>
    public void SetDistance(float value)
    {
    }

    public void SoundSpeed(float value)
    {
    }

    public void ChangeLayer(int Layer)
    {
    }

    /// <summary>Seconds until it goes back to the pool.</summary>
    public void Change_hide_time(float time)
    {
    }

    public void CallAake() => OnAwake();
}
