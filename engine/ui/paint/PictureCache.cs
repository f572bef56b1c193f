using SkiaSharp;

namespace Ironveil.Engine;

/// <summary>
/// Keeps pictures in the sizes in which screens show them. The least recently used ones are dropped first.
/// </summary>
static class PictureCache
{
    const long MaxBytes = 96 << 20;

    sealed class Entry
    {
        public required SKImage? Image;
        public required long Bytes;

        /// <summary>A number that grows with every use of any picture; 0 for one that is being added.</summary>
        public long LastUse;
    }

    static readonly Dictionary<(Sprite, int, int, bool), Entry> Entries = [];
    static long bytes;
    static long uses;

    /// <param name="mask">Whether only its shape is needed, to be drawn in one colour.</param>
    public static SKImage? Get(Sprite sprite, int width, int height, bool mask)
    {
        var key = (sprite, width, height, mask);
        if (!Entries.TryGetValue(key, out var entry))
        {
            var image = sprite.Render(width, height, mask);
            entry = new Entry { Image = image, Bytes = (long)width * height * (mask ? 1 : 4) };
            bytes += entry.Bytes;
            Entries[key] = entry;
            if (bytes > MaxBytes)
                DropOldest();
        }

        entry.LastUse = ++uses;
        return entry.Image;
    }

    /// <summary>Drops large backgrounds between two scenes. Icons stay, since they are needed again at once.</summary>
    public static void DropLarge()
    {
        const long large = 256 << 10;
        foreach (var (key, entry) in Entries.Where(e => e.Value.Bytes >= large).ToArray())
            Drop(key, entry);
    }

    static void Drop((Sprite, int, int, bool) key, Entry entry)
    {
        Entries.Remove(key);
        bytes -= entry.Bytes;
        entry.Image?.Dispose();
    }

    static void DropOldest()
    {
        foreach (var (key, entry) in Entries.OrderBy(e => e.Value.LastUse).ToArray())
        {
            if (bytes <= MaxBytes / 2)
                return;

            if (entry.LastUse != 0)
                Drop(key, entry);
        }
    }
}
