using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// An effect or a sound of a match. With a clip it plays for the clip's length; without one it ends with its last
/// particle. Then it hides, and its pool may hand it out again. Only a looping one stays until somebody takes it away.
/// </summary>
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

    /// <summary>0 to 1.</summary>
    public float m_volume = 1;

    /// <summary>Fades evenly with the distance.</summary>
    public bool Linear;

    /// <summary>Its parts can be left out.</summary>
    public bool isCanTurnOff;

    /// <summary>It was started by its clip: the pool must not start it again.</summary>
    bool IsSetSound;
    float m_offset;

    /// <summary>Seconds that its clip lasts, and that its particles come.</summary>
    float m_soundTime;
    float m_particleDuration;

    /// <summary>Seconds it plays before it fades, and then until the last particle has died.</summary>
    float m_hideTime;
    float m_particleLifeTime;
    SoundSource? m_audioSource;

    /// <summary>Metres that the template gives its sound.</summary>
    float? m_distance;
    readonly List<Particles> m_particles = [];

    /// <summary>Game times at which it begins to fade, and at which it hides.</summary>
    double fadesAt = double.PositiveInfinity;
    double hidesAt = double.PositiveInfinity;

    public SoundType _Type { get; set; }

    /// <summary>The one way to effects and sounds.</summary>
    /// <param name="effect">A template of the folder Effect.</param>
    /// <param name="sound">A clip of the folder Sound; empty for none.</param>
    /// <param name="tra">Where it hangs; null for the pool's holder.</param>
    /// <param name="offset">Seconds into the clip.</param>
    /// <param name="search">Take a hidden one where there is one; without a parent that always happens.</param>
    /// <param name="openEffect">Show the parts of an effect that can be turned off.</param>
    public static Effect? Create(string? effect, string? sound = "", Transform? tra = null, float offset = 0,
        SoundType soundType = SoundType.None, bool search = true, bool openEffect = true)
    {
        var pool = PoolingManager.Effect;
        if ((tra == null ? pool.Create(effect, search: true) : pool.Create(effect, tra, search)) is not { } made)
            return null;

        if (made.isCanTurnOff)
        {
            foreach (var part in made.Transform.Children)
                part.Owner.SetActive(openEffect);
        }

        made.m_offset = offset;
        if (SoundResource.Get(sound) is { } clip)
            made.SetClip(clip);

        if (soundType == SoundType.Radio && Character.MyPlayer.OrNull()?.m_InGameUI.OrNull() is { } display)
            made.SetVolume(display.RadioSound);

        made._Type = soundType;
        return made;
    }

    /// <summary>A word of the radio or of the announcer, unless sounds are off.</summary>
    public static void Radio(string sound)
    {
        if (TurnOff_UI.SoundOn)
            Create("Sound2D", sound, soundType: SoundType.Radio);
    }

    /// <summary>An explosion that goes upwards and is heard from afar, unless effects are off.</summary>
    public static void Blast(string effect, Vector3 place)
    {
        const float heard = 100;
        if (!TurnOff_UI.EffectOn || PoolingManager.Effect.Create(effect, place) is not { } blast)
            return;

        blast.Transform.Euler = new Vector3(-90, 0, 0);
        blast.SetDistance(heard);
    }

    /// <summary>Gives it a sound and starts it.</summary>
    public void SetClip(Sound? clip)
    {
        IsSetSound = false;
        AudioClip_ = clip;
        OnAwake();
        OnActive();
        IsSetSound = true;
    }

    public override void OnAwake()
    {
        if (IsSetSound)
            return;

        m_audioSource ??= Get<SoundSource>();
        if (AudioClip_ is not null)
        {
            if (m_audioSource is null)
                m_audioSource = Add<SoundSource>();

            m_audioSource.Clip = AudioClip_;
            m_audioSource.Volume = m_volume;
            // The last user may have changed how far it is heard.
            m_distance ??= m_audioSource.MaxDistance;
            m_audioSource.MaxDistance = m_distance.Value;
            if (m_3dSound)
                m_audioSource.SpatialBlend = 1;

            if (Linear)
                m_audioSource.LinearRollOff = true;
        }

        m_soundTime = m_audioSource?.Clip?.Length ?? 0;
        if (Transform.ChildCount > 0)
            Transform.Find("WhiteSmoke")?.Owner.SetActive(true);

        Owner.GetAllBelow(m_particles);
        (m_particleDuration, m_particleLifeTime) = (0, 0);
        foreach (var particles in m_particles)
        {
            particles.IsLooping |= m_loop;
            m_particleDuration = MathF.Max(m_particleDuration, particles.Duration);
            m_particleLifeTime = MathF.Max(m_particleLifeTime, particles.Lifetime);
        }

        m_hideTime = m_loop ? 0 : MathF.Max(m_soundTime, m_particleDuration);
        if (m_playTimeForLoop > 0)
            m_hideTime = m_hideTime > 0 ? MathF.Min(m_hideTime, m_playTimeForLoop) : m_playTimeForLoop;
    }

    public override void OnActive()
    {
        if (IsSetSound)
            return;

        m_audioSource?.Play(m_offset);
        fadesAt = m_hideTime > 0 ? Clock.Now + m_hideTime : double.PositiveInfinity;
        hidesAt = double.PositiveInfinity;
    }

    /// <summary>Its clip starts it, not the pool. Without one it ends with its last particle.</summary>
    protected override void WhenEnabled()
    {
        fadesAt = double.PositiveInfinity;
        hidesAt = m_loop && m_hideTime <= 0 ? double.PositiveInfinity : Clock.Now + m_hideTime + m_particleLifeTime;
    }

    public override void OnUpdate()
    {
        if (Clock.Now >= fadesAt)
        {
            fadesAt = double.PositiveInfinity;
            Remove();
        }

        if (Clock.Now >= hidesAt)
            Owner.SetActive(false);
        else if (m_loop && m_audioSource is { IsPlaying: false })
            m_audioSource.Play(m_offset);
    }

    /// <summary>No new particles; it hides when the living ones have died.</summary>
    public override void OnRemove()
    {
        if (m_audioSource is not null)
            m_audioSource.Pitch = 1;

        foreach (var particles in m_particles)
        {
            if (particles != null)
                particles.Stop();
        }

        hidesAt = Math.Min(hidesAt, Clock.Now + m_particleLifeTime);
        if (m_particleLifeTime <= 0)
            Owner.SetActive(false);
    }

    /// <summary>Lets it end in so many seconds.</summary>
    public void Change_hide_time(float time)
    {
        m_playTimeForLoop = m_hideTime = m_particleLifeTime = time;
        hidesAt = double.PositiveInfinity;
        OnRemove();
    }

    /// <param name="value">0 to 1.</param>
    public void SetVolume(float value)
    {
        if (m_audioSource is not null)
            m_audioSource.Volume = value;
    }

    /// <summary>Metres at which it is no longer heard.</summary>
    public void SetDistance(float value)
    {
        if (m_audioSource is null)
            return;

        m_audioSource.MaxDistance = value;
        m_audioSource.LinearRollOff = true;
    }

    public void SoundSpeed(float value)
    {
        if (m_audioSource is not null)
            m_audioSource.Pitch = value;
    }

    /// <summary>Moves it to another layer.</summary>
    public void ChangeLayer(int Layer) => Owner.SetLayerBelow(Layer);

    public void CallAake() => OnAwake();
}
