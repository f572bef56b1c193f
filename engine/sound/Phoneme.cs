namespace Ironveil.Engine;

/// <summary>
/// How one speech sound is made. Its length is in seconds. Formants are the resonances of the mouth, in hertz; a
/// diphthong moves to a second set. The strengths of voice, breath and hiss go from 0 to 1.
/// </summary>
sealed record Phoneme(float Length, float F1, float F2, float F3, float Voice = 0, float Breath = 0, float Hiss = 0,
    float HissPitch = 0, float HissWidth = 1000)
{
    /// <summary>The formants at the end of a diphthong.</summary>
    public (float F1, float F2, float F3)? Glide { get; init; }

    /// <summary>Whether the mouth is closed for most of it and then opens with a burst.</summary>
    public bool IsStop { get; init; }

    /// <summary>How long a burst takes to fade, in seconds.</summary>
    public float Burst { get; private init; } = 0.012f;

    /// <summary>The first two formants if no vowel follows.</summary>
    public (float F1, float F2)? Dark { get; private init; }

    /// <summary>Whether it is spoken through the nose, which absorbs most of the first formants.</summary>
    public bool IsNasal { get; init; }

    public bool IsVowel { get; private init; }

    /// <summary>All speech sounds, by the symbols used in dictionaries of American English.</summary>
    public static readonly Dictionary<string, Phoneme> All = new(StringComparer.OrdinalIgnoreCase)
    {
        ["IY"] = Vowel(0.13f, 300, 2150, 2950),
        ["IH"] = Vowel(0.085f, 400, 1850, 2570),
        ["EH"] = Vowel(0.1f, 540, 1720, 2500),
        ["AE"] = Vowel(0.14f, 660, 1700, 2430),
        ["AA"] = Vowel(0.14f, 720, 1180, 2550),
        ["AO"] = Vowel(0.14f, 590, 900, 2500),
        ["AH"] = Vowel(0.085f, 630, 1220, 2500),
        ["AX"] = Vowel(0.055f, 500, 1400, 2450),
        ["UH"] = Vowel(0.085f, 450, 1080, 2350),
        ["UW"] = Vowel(0.13f, 320, 950, 2250),
        ["ER"] = Vowel(0.13f, 480, 1300, 1650),
        ["EY"] = Vowel(0.15f, 480, 1800, 2520, (330, 2150, 2700)),
        ["AY"] = Vowel(0.17f, 700, 1200, 2550, (400, 1950, 2550)),
        ["OY"] = Vowel(0.18f, 550, 900, 2400, (380, 1850, 2450)),
        ["AW"] = Vowel(0.17f, 700, 1250, 2550, (420, 900, 2350)),
        ["OW"] = Vowel(0.15f, 550, 1050, 2350, (400, 820, 2300)),

        // Length, three formants, voice, breath, hiss, and the pitch and width of the hiss.
        ["W"] = new(0.07f, 300, 650, 2200, 0.75f),
        ["Y"] = new(0.06f, 270, 2200, 3000, 0.75f),
        ["R"] = new(0.075f, 330, 1100, 1500, 0.8f),
        ["L"] = new(0.07f, 350, 1050, 2800, 0.75f) { Dark = (430, 780) },
        ["M"] = new(0.075f, 260, 1000, 2200, 0.55f) { IsNasal = true },
        ["N"] = new(0.065f, 260, 1500, 2500, 0.55f) { IsNasal = true },
        ["NG"] = new(0.075f, 260, 2000, 2700, 0.55f) { IsNasal = true },
        ["HH"] = new(0.065f, 500, 1500, 2500, 0, 0.8f),
        ["F"] = new(0.1f, 340, 1000, 2100, 0, 0, 0.1f, 4500, 6000),
        ["V"] = new(0.06f, 260, 1000, 2100, 0.5f, 0, 0.05f, 4500, 6000),
        ["TH"] = new(0.09f, 320, 1300, 2540, 0, 0, 0.1f, 5500, 5000),
        ["DH"] = new(0.045f, 280, 1350, 2540, 0.55f, 0, 0.04f, 5500, 5000),
        ["S"] = new(0.11f, 320, 1600, 2550, 0, 0, 0.5f, 5800, 1600),
        ["Z"] = new(0.08f, 260, 1600, 2550, 0.4f, 0, 0.3f, 5800, 1600),
        ["SH"] = new(0.11f, 300, 1850, 2700, 0, 0, 0.55f, 2900, 1100),
        ["ZH"] = new(0.08f, 260, 1850, 2700, 0.4f, 0, 0.3f, 2900, 1100),

        // Length, three formants, voice, and the strength, pitch and width of the burst, which is a short hiss.
        ["P"] = Stop(0.09f, 400, 800, 2100, 0, 0.3f, 1100, 1500),
        ["B"] = Stop(0.075f, 250, 800, 2100, 0.25f, 0.2f, 900, 1200),
        ["T"] = Stop(0.085f, 350, 1750, 2650, 0, 0.55f, 4600, 2200),
        ["D"] = Stop(0.06f, 250, 1750, 2650, 0.25f, 0.35f, 4200, 2200),
        ["K"] = Stop(0.09f, 320, 1900, 2300, 0, 0.55f, 2000, 700),
        ["G"] = Stop(0.07f, 250, 1900, 2300, 0.25f, 0.35f, 1900, 700),
        ["CH"] = Stop(0.12f, 300, 1850, 2700, 0, 0.55f, 3000, 1200) with { Burst = 0.05f },
        ["JH"] = Stop(0.09f, 260, 1850, 2700, 0.25f, 0.4f, 2900, 1200) with { Burst = 0.035f },
    };

    static Phoneme Vowel(float length, float f1, float f2, float f3, (float, float, float)? glide = null) =>
        new(length, f1, f2, f3, 1) { Glide = glide, IsVowel = true };

    static Phoneme Stop(float length, float f1, float f2, float f3, float voice, float burst,
        float pitch, float width) =>
        new(length, f1, f2, f3, voice, 0, burst, pitch, width) { IsStop = true };
}
