namespace Ironveil.Engine;

/// <summary>The reverberation of a room: echoes that are dense enough to sound like one tail.</summary>
sealed class SoundRoom
{
    /// <summary>
    /// Delays between the walls in seconds, for a room of 10 m. In larger rooms they are a little longer.
    /// </summary>
    static readonly float[] Ways = [0.0213f, 0.0251f, 0.0287f, 0.0321f, 0.0369f, 0.0411f];

    /// <summary>Short delays in seconds that blur each echo.</summary>
    static readonly float[] Smears = [0.0119f, 0.0073f, 0.0031f];

    readonly (float[] Line, float Keep)[] walls;
    readonly float[] mellow;
    readonly int[] places;
    readonly float[][] smears;
    readonly int[] smearPlaces = new int[Smears.Length];
    float dull, drone;

    /// <param name="size">In metres.</param>
    /// <param name="rate">Samples per second.</param>
    /// <param name="side">Makes the left and right ear hear different echoes.</param>
    public SoundRoom(float size, int rate, int side = 0)
    {
        var tail = TailOf(size);
        var wide = Math.Clamp(MathF.Pow(MathF.Max(1, size) / 10, 0.4f), 0.5f, 2.5f);
        walls = Array.ConvertAll(Ways, way =>
        {
            // Each delay loses as much as needed for all of them to fade in the same time.
            var seconds = way * wide;
            return (new float[(int)(seconds * rate) + side * 23], MathF.Pow(0.001f, seconds / tail));
        });
        mellow = new float[walls.Length];
        places = new int[walls.Length];
        smears = Array.ConvertAll(Smears, s => new float[(int)(s * rate) + side * 11]);
    }

    /// <summary>Seconds until the reverberation can't be heard any more.</summary>
    public static float TailOf(float size) => 0.25f + MathF.Sqrt(MathF.Max(0, size)) * 0.28f;

    public float Answer(float value)
    {
        // Air and walls absorb high frequencies first, and the lowest ones would only hum.
        dull += (value - dull) * 0.45f;
        drone += (dull - drone) * 0.02f;
        value = dull - drone;
        for (var i = 0; i < smears.Length; i++)
        {
            ref var place = ref smears[i][smearPlaces[i]];
            smearPlaces[i] = (smearPlaces[i] + 1) % smears[i].Length;
            var back = place;
            place = value + back * 0.65f;
            value = back - place * 0.65f;
        }

        var sum = 0f;
        for (var i = 0; i < walls.Length; i++)
        {
            var (line, keep) = walls[i];
            ref var place = ref line[places[i]];
            places[i] = (places[i] + 1) % line.Length;
            var back = place;
            mellow[i] += (back - mellow[i]) * 0.5f;
            place = value + mellow[i] * keep;
            sum += (i & 1) == 0 ? back : -back;
        }

        return sum * 0.4f;
    }
}
