using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Arranges or measures objects on a screen. It runs only after something it depends on has changed, at the latest
/// before the frame is drawn.
/// </summary>
public abstract class Layout : Control
{
    /// <summary>
    /// Sizes are passed up and widths down the tree. A few rounds are enough for any sensible screen.
    /// </summary>
    const int MaxRounds = 8;

    /// <summary>The layouts that must run before the next frame is drawn.</summary>
    static List<Layout> changed = [];

    /// <summary>The layouts of the current round. Running them can add others to <see cref="changed"/>.</summary>
    static List<Layout> working = [];

    /// <summary>Whether it is in the list of changed layouts.</summary>
    bool isWaiting;

    /// <summary>The number of objects above it.</summary>
    int depth;

    /// <summary>
    /// How often any layout has run. Tests and benches use it to check that an unchanged screen costs nothing.
    /// </summary>
    internal static int Runs { get; private set; }

    /// <summary>Runs the layout again before the next frame is drawn.</summary>
    public void MarkChanged()
    {
        if (isWaiting || !IsLive)
            return;

        isWaiting = true;
        changed.Add(this);
    }

    protected internal override void WhenEnabled()
    {
        (Rect.Layouts ??= []).Add(this);
        MarkChanged();
    }

    protected internal override void WhenDisabled() => Rect.Layouts?.Remove(this);

    /// <summary>The size needed by the content, or null if this layout can't tell.</summary>
    internal virtual Vector2? Measure() => null;

    protected abstract void Arrange();

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        MarkChanged();
    }

    internal static void RunAll()
    {
        for (var round = 0; changed.Count > 0 && round < MaxRounds; round++)
        {
            (changed, working) = (working, changed);
            foreach (var layout in working)
            {
                layout.depth = 0;
                for (var above = layout.Rect.Parent; above is not null; above = above.Parent)
                    layout.depth++;
            }

            // Run inner layouts first, because outer ones need their sizes.
            working.Sort(static (a, b) => a.depth != b.depth ? b.depth - a.depth : a.Sequence.CompareTo(b.Sequence));
            foreach (var layout in working)
            {
                layout.isWaiting = false;
                if (!layout.IsLive)
                    continue;

                Runs++;
                try
                {
                    layout.Arrange();
                }
                catch (Exception e)
                {
                    Log.Error(e, "layout of " + layout.Name);
                }
            }

            working.Clear();
        }
    }

    internal static void Reset()
    {
        changed.Clear();
        working.Clear();
    }
}
