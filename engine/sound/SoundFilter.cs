namespace Ironveil.Engine;

/// <summary>
/// A filter that stays stable while its frequency changes. It returns the low, high and middle frequencies at once.
/// </summary>
struct SoundFilter
{
    float state1, state2, coefficient, damping, scale;

    public float Low, High, Band;

    /// <param name="pitch">In hertz.</param>
    /// <param name="sharpness">0.7 is neutral; higher values emphasise the frequency.</param>
    /// <param name="rate">Samples per second.</param>
    public void Tune(float pitch, float sharpness, int rate)
    {
        coefficient = MathF.Tan(MathF.PI * Math.Clamp(pitch / rate, 1e-5f, 0.48f));
        damping = 1 / MathF.Max(0.1f, sharpness);
        scale = 1 / (1 + coefficient * (coefficient + damping));
    }

    public void Feed(float value)
    {
        High = (value - (damping + coefficient) * state1 - state2) * scale;
        Band = coefficient * High + state1;
        Low = coefficient * Band + state2;
        state1 = coefficient * High + Band;
        state2 = coefficient * Band + Low;
    }
}
