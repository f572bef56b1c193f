namespace Ironveil.Engine;

/// <summary>What a layer of a sound is made of.</summary>
enum Wave
{
    Sine,
    Triangle,
    Saw,
    Square,
    Noise,

    /// <summary>Single grains at random, as of gravel: the pitch says how many a second.</summary>
    Grit,

    /// <summary>A struck thing: a handful of tones that are no multiples of each other, and the higher ones die first.</summary>
    Ring,

    /// <summary>A plucked string.</summary>
    Pluck,

    /// <summary>Spoken words.</summary>
    Speech,

    /// <summary>Another recipe.</summary>
    Use,
}

/// <summary>One line of a sound recipe: a wave that rises, holds and falls, goes through filters and may come again.</summary>
sealed class SoundLayer
{
    public Wave Wave;

    /// <summary>Seconds from the start of the sound.</summary>
    public float At;

    /// <summary>Seconds of the three parts of its loudness.</summary>
    public float Rise = 0.001f, Hold, Fall = 0.1f;

    /// <summary>Hertz.</summary>
    public Sweep Pitch = new(440, 440);

    /// <summary>Seconds in which pitch and filters glide; 0 for the whole length.</summary>
    public float Bend;

    public float Gain = 1;

    /// <summary>Hertz above, below and around which the filters let nothing or only that through.</summary>
    public Sweep Low, High, Band;

    /// <summary>How narrow the filters are; 0.7 is plain.</summary>
    public float Sharp = 0.7f;

    /// <summary>Above 1 it is bent out of shape, as by a loudspeaker that is too small.</summary>
    public float Drive;

    /// <summary>Wavers so often a second, by that share of the pitch.</summary>
    public (float Rate, float Depth) Wobble;

    /// <summary>Swells so often a second, by that share of the loudness.</summary>
    public (float Rate, float Depth) Tremble;

    /// <summary>Pitches of a struck thing, as multiples of the first.</summary>
    public float[] Parts = [1, 1.58f, 2.24f, 2.92f, 3.83f, 5.1f];

    /// <summary>How often it comes, how many seconds apart, and how much times, pitches and loudness differ, 0 to 1.</summary>
    public int Times = 1;
    public float Every = 0.1f;
    public float Vary;

    /// <summary>-1 left, 1 right; in stereo sounds only.</summary>
    public float Side;

    /// <summary>Words to speak, or the name of another recipe.</summary>
    public string Text = "";

    public SoundRecipe? Used;

    /// <summary>Seconds of one time.</summary>
    public float Length => Rise + Hold + Fall;

    /// <summary>Seconds after which it is over for good.</summary>
    public float End => At + Length + (Times - 1) * Every * (1 + Vary / 2);

    public float LoudnessAt(float time)
    {
        if (time < Rise)
            return time / Rise;

        if (time < Rise + Hold)
            return 1;

        var share = (time - Rise - Hold) / Fall;
        return share >= 1 ? 0 : (1 - share) * MathF.Exp(-4 * share);
    }
}
