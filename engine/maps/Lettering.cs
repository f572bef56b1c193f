using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Capital letters and digits made of straight strokes, like stencilled signs on walls.</summary>
static class Lettering
{
    /// <summary>The size of the grid on which each letter lies.</summary>
    const float GridWidth = 4, GridHeight = 6;

    /// <summary>The distance from the start of a letter to that of the next one.</summary>
    const float LetterDistance = 6;

    const float StrokeWidth = 1.1f;

    /// <summary>
    /// How far each stroke of a letter is in front of the previous one. Where they overlap in the same plane, the
    /// grain of painted wood would flicker.
    /// </summary>
    const float StrokeDepth = 0.003f;

    /// <summary>Lines through points of the grid, two digits per point. A space lifts the brush.</summary>
    static readonly Dictionary<char, string> Lines = new()
    {
        ['A'] = "000516364540 0242", ['B'] = "00063645443342413000 0333", ['C'] = "4536160501103041",
        ['D'] = "00063645413000",
        ['E'] = "46060040 0333", ['F'] = "460600 0333", ['G'] = "45361605011030414323", ['H'] = "0006 4046 0343",
        ['I'] = "1636 1030 2026", ['J'] = "4641301001", ['K'] = "0006 461340", ['L'] = "060040", ['M'] = "0006234640",
        ['N'] = "00064046", ['O'] = "100105163645413010", ['P'] = "00063645443303", ['Q'] = "100105163645413010 2240",
        ['R'] = "00063645443303 2340", ['S'] = "453616050413334241301001", ['T'] = "0646 2620", ['U'] = "060110304146",
        ['V'] = "062046", ['W'] = "0600234046", ['X'] = "0046 0640", ['Y'] = "062346 2320", ['Z'] = "06460040",
        ['0'] = "100105163645413010", ['1'] = "152620", ['2'] = "05163645440040", ['3'] = "0516364544334241301001 2333",
        ['4'] = "30360242", ['5'] = "4606033342413000", ['6'] = "36160501103041423303", ['7'] = "064610",
        ['8'] = "1304051636454433 130201103041423313", ['9'] = "10304145361605041343", ['-'] = "1333", ['_'] = "",
    };

    /// <summary>
    /// The four corners of each stroke, almost in the xy plane. The text faces -z, and its origin is the centre of its
    /// baseline.
    /// </summary>
    /// <exception cref="FormatException">The text contains a character without a shape.</exception>
    public static List<Vector3[]> Strokes(string text, float height)
    {
        var strokes = new List<Vector3[]>();
        var scale = height / GridHeight;
        for (var i = 0; i < text.Length; i++)
        {
            var left = (i - (text.Length - 1) / 2f) * LetterDistance - GridWidth / 2;
            var lines = Lines.GetValueOrDefault(text[i])
                ?? throw new FormatException($"there is no shape for the letter {text[i]}");
            var depth = 0f;
            foreach (var line in lines.Split(' '))
            {
                var points = line.Chunk(2).Select(p => new Vector3(left + p[0] - '0', p[1] - '0', 0) * scale).ToArray();
                for (var end = 1; end < points.Length; end++)
                {
                    var forward = new Vector3(0, 0, -depth * scale);
                    strokes.Add(Stroke(points[end - 1] + forward, points[end] + forward, StrokeWidth * scale / 2));
                    depth += StrokeDepth;
                }
            }
        }

        return strokes;
    }

    /// <summary>The corners of a stroke between two points.</summary>
    static Vector3[] Stroke(Vector3 from, Vector3 to, float halfWidth)
    {
        var along = Vector3.Normalize(to - from) * halfWidth;
        var across = new Vector3(-along.Y, along.X, 0);
        // Straight strokes extend into square corners. Slanted ones would stick out of them.
        along *= from.X == to.X || from.Y == to.Y ? 0.7f : 0.4f;
        return [from - along - across, to + along - across, to + along + across, from - along + across];
    }
}
