using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// A visual effect or a sound in a match. It ends in two steps: first it stops emitting particles, and when the last
/// one is gone, it is hidden and its pool can reuse it. With a clip, the first step comes at the end of the clip. A
/// looping effect plays until it is removed.
/// </summary>
public class Effect : Pooling
{
    /// <summary>The volume setting that applies.</summary>
    public enum SoundType
    {
        /// <summary>Only the effect's own volume applies.</summary>
        None = 0,

        /// <summary>The volume of radio messages and the announcer.</summary>
        Radio = 1,
    }

    /// <summary>Whether it plays until it is removed.</summary>
    public bool m_loop;

    /// <summary>The duration in seconds; 0 for the natural length.</summary>
    public float m_playTimeForLoop;

    /// <summary>
    /// The clip given to <see cref="SetClip"/>. Templates have their sounds in a <see cref="SoundSource"/> instead.
    /// </summary>
    [Optional] public Sound? AudioClip_;

    /// <summary>Whether the sound comes from its position.</summary>
    public bool m_3dSound;

    /// <summary>From 0 to 1.</summary>
    public float m_volume = 1;

    /// <summary>Whether the volume falls linearly with the distance.</summary>
    public bool Linear;

    /// <summary>Whether parts of it can be turned off in the options.</summary>
    public bool isCanTurnOff;

    /// <summary>
    /// Whether <see cref="SetClip"/> was called. From then on, <see cref="OnAwake"/> does nothing unless
    /// <see cref="SetClip"/> calls it.
    /// </summary>
    bool IsSetSound;

    /// <summary>The start position in the clip, in seconds.</summary>
    float m_offset;

    /// <summary>The length of the sound in seconds.</summary>
    float m_soundTime;

    /// <summary>How long particles are emitted, in seconds.</summary>
    float m_particleDuration;

    /// <summary>Seconds until the effect fades.</summary>
    float m_hideTime;

    /// <summary>Seconds from the start of the fade until the last particle is gone.</summary>
    float m_particleLifeTime;
    SoundSource? m_audioSource;

    /// <summary>The hearing distance set by the template, in metres.</summary>
    float? m_distance;
    readonly List<Particles> m_particles = [];

    /// <summary>The game time at which the effect starts to fade.</summary>
    double fadesAt = double.PositiveInfinity;

    /// <summary>The game time at which the effect is hidden.</summary>
    double hidesAt = double.PositiveInfinity;

    public SoundType _Type { get; set; }

    /// <summary>Plays an effect and a sound.</summary>
    /// <param name="effect">A template in the folder Effect.</param>
    /// <param name="sound">A clip in the folder Sound; empty for none.</param>
    /// <param name="tra">The parent; null for the pool's holder.</param>
    /// <param name="offset">The start position in the clip, in seconds.</param>
    /// <param name="search">
    /// Whether to reuse a hidden effect if there is one. Without a parent, that is always done.
    /// </param>
    /// <param name="openEffect">Whether to show the parts that can be turned off.</param>
    public static Effect? Create(string? effect, string? sound = "", Transform? tra = null, float offset = 0,
        SoundType soundType = SoundType.None, bool search = true, bool openEffect = true)
    {
        var pool = PoolingManager.Effect;
        var instance = tra == null ? pool.Create(effect, search: true) : pool.Create(effect, tra, search);
        if (instance is null)
            return null;

        if (instance.isCanTurnOff)
        {
            foreach (var part in instance.Transform.Children)
                part.Owner.SetActive(openEffect);
        }

        instance.m_offset = offset;
        if (SoundResource.Get(sound) is { } clip)
            instance.SetClip(clip);

        if (soundType == SoundType.Radio && Character.MyPlayer.OrNull()?.m_InGameUI.OrNull() is { } display)
            instance.SetVolume(display.RadioSound);

        instance._Type = soundType;
        return instance;
    }

    /// <summary>Plays a radio message or an announcement, unless sounds are off.</summary>
    public static void Radio(string sound)
    {
        if (TurnOff_UI.SoundOn)
            Create("Sound2D", sound, soundType: SoundType.Radio);
    }

    /// <summary>Plays an explosion that can be heard from a distance, unless effects are off.</summary>
    public static void Blast(string effect, Vector3 position)
    {
        const float hearingDistance = 100;
        if (!TurnOff_UI.EffectOn || PoolingManager.Effect.Create(effect, position) is not { } blast)
            return;

        blast.Transform.Euler = new Vector3(-90, 0, 0);
        blast.SetDistance(hearingDistance);
    }

    /// <summary>Sets the sound and starts it.</summary>
    public void SetClip(Sound? clip)
    {
        IsSetSound = false;
        AudioClip_ = clip;
        OnAwake();
        OnActive();
        IsSetSound = true;
    }

    /// <summary>Finds the sound and the particles, and calculates how long they play.</summary>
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
            m_audioSource.Pitch = 1;
            // The previous use may have changed the hearing distance.
            m_distance ??= m_audioSource.MaxDistance;
            m_audioSource.MaxDistance = m_distance.Value;
            if (m_3dSound)
                m_audioSource.SpatialBlend = 1;

            if (Linear)
                m_audioSource.LinearRollOff = true;
        }

        m_soundTime = m_audioSource?.Clip?.Length ?? 0;
        // For smoke that is hidden until the effect is used. No template contains any at the moment.
        if (Transform.ChildCount > 0)
            Transform.Find("WhiteSmoke")?.Owner.SetActive(true);

        Owner.GetAllBelow(m_particles);
        m_particleDuration = 0;
        m_particleLifeTime = 0;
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

    /// <summary>
    /// Starts the sound, at whose end the effect fades. Only <see cref="SetClip"/> calls this. Other pooled objects
    /// call it in their first frame, but the <see cref="WhenEnabled"/> of effects doesn't request that.
    /// </summary>
    public override void OnActive()
    {
        // Never true here, because SetClip sets it to false before the call.
        if (IsSetSound)
            return;

        m_audioSource?.Play(m_offset);
        fadesAt = m_hideTime > 0 ? Clock.Now + m_hideTime : double.PositiveInfinity;
        hidesAt = double.PositiveInfinity;
    }

    /// <summary>
    /// Called each time the pool provides the effect. Without a clip, it is hidden after the time set here. With one,
    /// <see cref="SetClip"/> is called next and replaces that time.
    /// </summary>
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

    /// <summary>Stops emitting. The effect is hidden when the remaining particles are gone.</summary>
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

    /// <summary>Makes it end after a time in seconds.</summary>
    public void Change_hide_time(float time)
    {
        m_playTimeForLoop = m_hideTime = m_particleLifeTime = time;
        hidesAt = double.PositiveInfinity;
        // A removed effect is hidden after the lifetime of its particles, which was set to that time.
        OnRemove();
    }

    /// <param name="value">From 0 to 1.</param>
    public void SetVolume(float value)
    {
        if (m_audioSource is not null)
            m_audioSource.Volume = value;
    }

    /// <summary>Sets the distance in metres from which it can't be heard.</summary>
    public void SetDistance(float value)
    {
        if (m_audioSource is null)
            return;

        m_audioSource.MaxDistance = value;
        m_audioSource.LinearRollOff = true;
    }

    /// <summary>
    /// Makes this playback equally loud at every distance, although the template's sound comes from its position.
    /// </summary>
    public void HearEverywhere()
    {
        if (m_audioSource is not null)
            m_audioSource.SpatialBlend = 0;
    }

    /// <summary>Changes the speed and pitch of the sound; 1 is normal.</summary>
    public void SoundSpeed(float value)
    {
        if (m_audioSource is not null)
            m_audioSource.Pitch = value;
    }

    /// <summary>Moves it to another layer.</summary>
    public void ChangeLayer(int Layer) => Owner.SetLayerBelow(Layer);

    /// <summary>Calculates the duration again after a change, unless a clip was set.</summary>
    [Unused]
    public void CallAake() => OnAwake();
}
