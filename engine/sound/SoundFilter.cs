namespace Ironveil.Engine;

/// <summary>
/// A filter that stays stable while its frequency changes. It returns the low, high and middle frequencies at once.
/// </summary>
struct SoundFilter
{
    float one, two, bend, damp, scale;

    public float Low, High, Band;

    /// <param name="pitch">In hertz.</param>
    /// <param name="sharp">0.7 is neutral; higher values emphasise the frequency.</param>
    /// <param name="rate">Samples per second.</param>
    public void Tune(float pitch, float sharp, int rate)
    {
        bend = MathF.Tan(MathF.PI * Math.Clamp(pitch / rate, 1e-5f, 0.48f));
        damp = 1 / MathF.Max(0.1f, sharp);
        scale = 1 / (1 + bend * (bend + damp));
    }

    public void Feed(float value)
    {
        High = (value - (damp + bend) * one - two) * scale;
        Band = bend * High + one;
        Low = bend * Band + two;
        one = bend * High + Band;
        two = bend * Band + Low;
    }
}
