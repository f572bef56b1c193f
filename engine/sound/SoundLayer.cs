namespace Ironveil.Engine;

/// <summary>How a layer of a sound is generated.</summary>
enum Wave
{
    Sine,
    Triangle,
    Saw,
    Square,
    Noise,

    /// <summary>Single grains at random, like gravel. The pitch is their number per second.</summary>
    Grit,

    /// <summary>
    /// A struck object: a few tones that are not multiples of each other. The higher ones fade first.
    /// </summary>
    Ring,

    /// <summary>A plucked string.</summary>
    Pluck,

    /// <summary>Spoken words.</summary>
    Speech,

    /// <summary>Another recipe.</summary>
    Use,
}

/// <summary>
/// One line of a sound recipe: a wave with an attack, a hold and a decay, which goes through filters and may repeat.
/// </summary>
sealed class SoundLayer
{
    public Wave Wave;

    /// <summary>Seconds from the start of the sound.</summary>
    public float Start;

    /// <summary>Attack, hold and decay, in seconds.</summary>
    public float Attack = 0.001f, Hold, Decay = 0.1f;

    /// <summary>In hertz.</summary>
    public Sweep Pitch = new(440, 440);

    /// <summary>
    /// Duration in which pitch and filters change, in seconds; 0 for the whole length. For speech, it is the speed.
    /// </summary>
    public float BendDuration;

    public float Gain = 1;

    /// <summary>The low-pass, high-pass and band-pass frequencies in hertz.</summary>
    public Sweep LowPass, HighPass, BandPass;

    /// <summary>How narrow the filters are; 0.7 is neutral.</summary>
    public float FilterSharpness = 0.7f;

    /// <summary>Above 1 the sound is distorted, as by a small loudspeaker.</summary>
    public float Distortion;

    /// <summary>Vibrato: how often per second, and by which fraction of the pitch.</summary>
    public (float Rate, float Depth) Vibrato;

    /// <summary>Tremolo: how often per second, and by which fraction of the volume.</summary>
    public (float Rate, float Depth) Tremolo;

    /// <summary>The tones of a struck object, as multiples of the first.</summary>
    public float[] Overtones = [1, 1.58f, 2.24f, 2.92f, 3.83f, 5.1f];

    /// <summary>How many times it is played.</summary>
    public int Repetitions = 1;

    /// <summary>The seconds between two repetitions.</summary>
    public float RepeatInterval = 0.1f;

    /// <summary>How much time, pitch and volume vary, from 0 to 1.</summary>
    public float Variation;

    /// <summary>-1 is left, 1 is right; only in stereo sounds.</summary>
    public float Pan;

    /// <summary>Words to speak, or the name of another recipe.</summary>
    public string Text = "";

    public SoundRecipe? UsedRecipe;

    /// <summary>Length of one repetition in seconds.</summary>
    public float Length => Attack + Hold + Decay;

    /// <summary>The time in seconds at which the last repetition ends.</summary>
    public float End => Start + Length + (Repetitions - 1) * RepeatInterval * (1 + Variation / 2);

    public float LoudnessAt(float time)
    {
        if (time < Attack)
            return time / Attack;

        if (time < Attack + Hold)
            return 1;

        var fraction = (time - Attack - Hold) / Decay;
        return fraction >= 1 ? 0 : (1 - fraction) * MathF.Exp(-4 * fraction);
    }
}
