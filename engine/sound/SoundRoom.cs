namespace Ironveil.Engine;

/// <summary>The reverberation of a room: echoes that are dense enough to sound like one tail.</summary>
sealed class SoundRoom
{
    /// <summary>
    /// Delays between the walls in seconds, for a room of 10 m. In larger rooms they are a little longer.
    /// </summary>
    static readonly float[] Delays = [0.0213f, 0.0251f, 0.0287f, 0.0321f, 0.0369f, 0.0411f];

    /// <summary>Short delays in seconds that blur each echo.</summary>
    static readonly float[] BlurDelays = [0.0119f, 0.0073f, 0.0031f];

    /// <summary>
    /// For each delay, a ring buffer with the sound that is on its way, and the fraction of it that comes back.
    /// </summary>
    readonly (float[] Line, float Decay)[] walls;

    /// <summary>The sound that each wall reflects, without the high frequencies that it absorbs.</summary>
    readonly float[] dampedValues;

    /// <summary>The current position in the ring buffer of each wall.</summary>
    readonly int[] positions;

    /// <summary>The same for the delays that blur.</summary>
    readonly float[][] blurLines;
    readonly int[] blurPositions = new int[BlurDelays.Length];
    float lowPassed, rumble;

    /// <param name="size">In metres.</param>
    /// <param name="rate">Samples per second.</param>
    /// <param name="side">Makes the left and right ear hear different echoes.</param>
    public SoundRoom(float size, int rate, int side = 0)
    {
        var tail = TailOf(size);
        var scale = Math.Clamp(MathF.Pow(MathF.Max(1, size) / 10, 0.4f), 0.5f, 2.5f);
        walls = Array.ConvertAll(Delays, delay =>
        {
            // Each delay loses as much as needed for all of them to fade to a thousandth in the same time.
            var seconds = delay * scale;
            return (new float[(int)(seconds * rate) + side * 23], MathF.Pow(0.001f, seconds / tail));
        });
        dampedValues = new float[walls.Length];
        positions = new int[walls.Length];
        blurLines = Array.ConvertAll(BlurDelays, s => new float[(int)(s * rate) + side * 11]);
    }

    /// <summary>Seconds until the reverberation can't be heard any more.</summary>
    public static float TailOf(float size) => 0.25f + MathF.Sqrt(MathF.Max(0, size)) * 0.28f;

    public float Process(float value)
    {
        // Air and walls absorb high frequencies first, and the lowest ones would only hum: keep what is between.
        lowPassed += (value - lowPassed) * 0.45f;
        rumble += (lowPassed - rumble) * 0.02f;
        value = lowPassed - rumble;
        // These filters spread the sound in time without changing its volume.
        for (var i = 0; i < blurLines.Length; i++)
        {
            ref var slot = ref blurLines[i][blurPositions[i]];
            blurPositions[i] = (blurPositions[i] + 1) % blurLines[i].Length;
            var delayed = slot;
            slot = value + delayed * 0.65f;
            value = delayed - slot * 0.65f;
        }

        var sum = 0f;
        for (var i = 0; i < walls.Length; i++)
        {
            var (line, decay) = walls[i];
            ref var slot = ref line[positions[i]];
            positions[i] = (positions[i] + 1) % line.Length;
            var delayed = slot;
            dampedValues[i] += (delayed - dampedValues[i]) * 0.5f;
            slot = value + dampedValues[i] * decay;
            sum += (i & 1) == 0 ? delayed : -delayed;
        }

        return sum * 0.4f;
    }
}
