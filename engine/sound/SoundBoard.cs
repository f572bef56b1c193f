using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Tells the mixer once per frame what plays, how loud and from where. Only hosts with a sound device have one.
/// </summary>
sealed class SoundBoard : IDisposable
{
    /// <summary>The distance in metres at which a sound has its original volume.</summary>
    const float FullVolumeDistance = 2;

    /// <summary>The sources that the mixer is playing.</summary>
    public static readonly List<SoundSource> Playing = [];

    readonly SoundMixer mixer = new();
    readonly ISoundDevice device;
    bool isOpen;

    /// <summary>Whether there was no device in the last frame.</summary>
    bool isSilent;

    public SoundBoard(ISoundDevice device)
    {
        this.device = device;
        SoundWorker.IsNeeded = true;
    }

    public static void OnStarted(SoundSource source)
    {
        if (!SoundWorker.IsNeeded)
            return;

        // It was started again before its end, so fade out the previous playback.
        FadeOut(source);
        SoundWorker.Prepare(source.Clip!, isUrgent: true);
        if (!Playing.Contains(source))
            Playing.Add(source);
    }

    static void FadeOut(SoundSource source)
    {
        if (source.Voice is { } voice)
            voice.IsFadingOut = true;

        source.Voice = null;
    }

    public void Update()
    {
        if (isSilent && !device.HasFailed)
            StartPlaying();

        if (Playing.Count == 0)
            return;

        // Open the device only when something is played.
        if (!isOpen)
            device.Start(mixer.Fill, SoundMixer.Rate);

        isOpen = true;
        if (device.HasFailed)
        {
            isSilent = true;
            SoundWorker.IsNeeded = false;
            // The mixer may already have some of them, and must not play them when a device appears.
            Playing.ForEach(FadeOut);
            Playing.Clear();
            return;
        }

        mixer.Volume = Listener.Volume;
        var ear = Camera.Main.OrNull()?.Transform;
        for (var i = Playing.Count - 1; i >= 0; i--)
        {
            var source = Playing[i];
            if (!source.IsPlaying)
            {
                FadeOut(source);
                Playing.RemoveAt(i);
                continue;
            }

            // The mixer had no room for it. It continues when there is room or when it has become louder.
            if (source.Loop && source.Voice is { IsOver: true })
                source.Voice = null;

            var earVolume = EarVolumeOf(source, ear);
            if (source.Voice is null && source.Clip!.Samples is { } samples)
            {
                source.Voice = Begin(source, samples, earVolume);
                mixer.Add(source.Voice);
            }

            if (source.Voice is { } voice)
            {
                voice.Target = earVolume;
                voice.Pitch = source.Pitch * voice.Detune;
            }
        }
    }

    /// <summary>A device has appeared, so everything that has played silently can be heard from now on.</summary>
    void StartPlaying()
    {
        isSilent = false;
        SoundWorker.IsNeeded = true;
        foreach (var source in SceneObject.FindAll<SoundSource>().Where(s => s.IsPlaying))
            OnStarted(source);
    }

    static Voice Begin(SoundSource source, SoundSamples samples, EarVolume earVolume)
    {
        // A sound that was not ready starts at the position it would have reached by now. Music starts at its
        // beginning.
        var start = source.Clip!.Recipe.IsLoop ? 0 : source.Position * samples.Rate % samples.Frames;
        // A sound that begins in the middle would click, so it fades in. The first 20 ms count as its beginning.
        var isFresh = start < samples.Rate / 50;
        return new Voice(samples, start, source.Loop)
        {
            Target = earVolume,
            Current = isFresh ? earVolume : default,
            Detune = source.SpatialBlend > 0 && !source.Loop ? 0.98f + Random.Shared.NextSingle() * 0.04f : 1,
        };
    }

    static EarVolume EarVolumeOf(SoundSource source, Transform? ear)
    {
        var volume = Math.Clamp(source.Volume, 0, 1);
        var unpositioned = new EarVolume(volume, volume, 1);
        if (ear is null || source.SpatialBlend <= 0)
            return unpositioned;

        var offset = source.Transform.Position - ear.Position;
        var distance = offset.Length();
        var relativeDistance = Math.Clamp(distance / MathF.Max(0.01f, source.MaxDistance), 0, 1);
        var rollOff = source.LinearRollOff
            ? 1 - relativeDistance
            : FullVolumeDistance / MathF.Max(FullVolumeDistance, distance) * (1 - relativeDistance * relativeDistance);
        var positionedVolume = volume * rollOff;
        var side = distance > 0.3f ? Vector3.Dot(offset, ear.Right) / distance : 0;
        // Both ears hear every sound a little. A sound in front has its full volume in both.
        const float separation = 0.85f, rootOfTwo = 1.4142f;
        var left = MathF.Sqrt((1 - side * separation) / 2) * rootOfTwo;
        var right = MathF.Sqrt((1 + side * separation) / 2) * rootOfTwo;
        // Distant sounds and those from behind are duller.
        var behind = distance > 0.3f ? MathF.Max(0, -Vector3.Dot(offset, ear.Forward) / distance) : 0;
        var clarity = Math.Clamp(1 / (1 + distance * 0.03f) - behind * 0.25f, 0.08f, 1);
        var blend = Math.Clamp(source.SpatialBlend, 0, 1);
        return new EarVolume(
            float.Lerp(volume, positionedVolume * left, blend),
            float.Lerp(volume, positionedVolume * right, blend),
            float.Lerp(1, clarity, blend));
    }

    public void Dispose()
    {
        SoundWorker.IsNeeded = false;
        device.Dispose();
    }

    public static void Reset()
    {
        Playing.Clear();
        Listener.Volume = 1;
    }
}
