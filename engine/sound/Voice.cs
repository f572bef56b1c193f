namespace Ironveil.Engine;

/// <summary>The volume of a source in each ear, and how much of its high frequencies is heard (1 for all).</summary>
readonly record struct EarVolume(float Left, float Right, float Clarity);

/// <summary>One playback of a sound in the mixer.</summary>
sealed class Voice(SoundSamples samples, double position, bool loops)
{
    public readonly SoundSamples Samples = samples;
    public readonly bool Loops = loops;

    /// <summary>In frames of the samples.</summary>
    public double Position = position;

    /// <summary>1 plays as recorded.</summary>
    public float Pitch = 1;

    /// <summary>A small random change, so that no two shots sound the same.</summary>
    public float Detune = 1;

    public EarVolume Target;

    /// <summary>Follows <see cref="Target"/> within a few milliseconds.</summary>
    public EarVolume Current;

    /// <summary>Whether it is fading out before it ends.</summary>
    public bool IsFadingOut;

    public bool IsOver;

    /// <summary>How loud the loudest part that is still to come will be.</summary>
    public float RemainingLoudness => (Target.Left + Target.Right) * Samples.PeakAfter(Loops ? 0 : Position);

    /// <summary>The state of the filters that make distant sounds duller.</summary>
    public float LeftMemory, RightMemory;
}
