using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The root of a tree of screens. It covers the design's 1920 × 1080 units, so world positions of everything on it
/// are design units from the bottom left, like pointer positions.
/// </summary>
public sealed class Canvas : Control
{
    static readonly List<Canvas> Shown = [];

    [Stored] int layer;

    /// <summary>Canvases with a higher layer are drawn above the others.</summary>
    public int Layer
    {
        get => layer;
        set
        {
            layer = value;
            Sort();
        }
    }

    /// <summary>The shown canvases, lowest layer first.</summary>
    internal static IReadOnlyList<Canvas> All => Shown;

    /// <summary>A canvas inside another one is part of it, and is neither placed nor drawn on its own.</summary>
    bool IsInsideAnother => Rect.Parent is UiRect;

    /// <summary>Creates a canvas at the top level of the active scene.</summary>
    public static Canvas Create(string name, int layer = 0)
    {
        var root = new SceneObject(name, new UiRect());
        root.Place(null);
        var canvas = root.Add<Canvas>();
        canvas.Layer = layer;
        return canvas;
    }

    protected internal override void WhenCreated()
    {
        if (IsInsideAnother)
            return;

        var size = new Vector2(DesignView.Width, DesignView.Height);
        Rect.Size = size;
        Rect.Position = new Vector3(size / 2, 0);
    }

    protected internal override void WhenEnabled()
    {
        if (IsInsideAnother)
            return;

        Shown.Add(this);
        Sort();
    }

    protected internal override void WhenDisabled() => Shown.Remove(this);

    static void Sort()
    {
        var sorted = Shown.OrderBy(c => c.layer).ToArray();
        Shown.Clear();
        Shown.AddRange(sorted);
    }

    internal static void Reset() => Shown.Clear();
}
