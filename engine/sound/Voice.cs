namespace Ironveil.Engine;

/// <summary>How loud a source is in each ear, and how much of the high tones reaches it (1 all).</summary>
readonly record struct Hearing(float Left, float Right, float Clear);

/// <summary>One playing of a sound, as the mixer knows it.</summary>
sealed class Voice(SoundSamples samples, double position, bool loops)
{
    public readonly SoundSamples Samples = samples;
    public readonly bool Loops = loops;

    /// <summary>In frames of the samples.</summary>
    public double Position = position;

    /// <summary>1 plays as written.</summary>
    public float Pitch = 1;

    /// <summary>Makes one shot sound a little different from the next.</summary>
    public float Detune = 1;

    public Hearing Wanted;
    public Hearing Now;

    /// <summary>Fades away and ends.</summary>
    public bool IsLeaving;

    public bool IsOver;

    /// <summary>What the dullness of the distance remembers.</summary>
    public float LeftMemory, RightMemory;
}
