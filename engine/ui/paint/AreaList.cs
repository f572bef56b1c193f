using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// A few rectangles of whole pixels that together contain every area added. They don't overlap and waste little.
/// </summary>
sealed class AreaList(int maxAreas)
{
    /// <summary>
    /// Neighbours are merged if their common rectangle is at most this much larger. Many small areas cost more than a
    /// few extra pixels.
    /// </summary>
    const float SmallWaste = 1.2f;

    readonly List<SKRect> areas = [];

    public int Count => areas.Count;

    public SKRect this[int index] => areas[index];

    public void Clear() => areas.Clear();

    public void Add(SKRect area)
    {
        if (area.IsEmpty)
            return;

        // Antialiased edges reach one pixel further.
        Join(new SKRect(MathF.Floor(area.Left) - 1, MathF.Floor(area.Top) - 1, MathF.Ceiling(area.Right) + 1,
            MathF.Ceiling(area.Bottom) + 1));
        if (areas.Count > maxAreas)
            JoinNearest();
    }

    void Join(SKRect area)
    {
        for (var i = areas.Count - 1; i >= 0; i--)
        {
            if (areas[i].Contains(area))
                return;

            var union = SKRect.Union(area, areas[i]);
            if (!areas[i].IntersectsWith(area) && Size(union) > (Size(area) + Size(areas[i])) * SmallWaste)
                continue;

            area = union;
            areas.RemoveAt(i);
            // The larger area may touch others, so check all of them again.
            i = areas.Count;
        }

        areas.Add(area);
    }

    /// <summary>Merges the two areas whose common rectangle wastes the fewest pixels.</summary>
    void JoinNearest()
    {
        var first = 0;
        var second = 1;
        var smallestWaste = float.MaxValue;
        for (var i = 0; i < areas.Count; i++)
        {
            for (var j = i + 1; j < areas.Count; j++)
            {
                var waste = Size(SKRect.Union(areas[i], areas[j])) - Size(areas[i]) - Size(areas[j]);
                if (waste < smallestWaste)
                {
                    first = i;
                    second = j;
                    smallestWaste = waste;
                }
            }
        }

        var joined = SKRect.Union(areas[first], areas[second]);
        areas.RemoveAt(second);
        areas.RemoveAt(first);
        Join(joined);
    }

    static float Size(SKRect area) => area.Width * area.Height;
}
