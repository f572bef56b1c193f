using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The states of a control. If several apply, it shows the first of: disabled or fixed, wrong, on, pressed, hover.
/// </summary>
public enum LookState
{
    Normal,
    Hover,

    /// <summary>Selected, switched on, open, or being typed into.</summary>
    On,
    Pressed,
    Wrong,
    Disabled,

    /// <summary>Disabled but selected. Looks without this state show it as disabled.</summary>
    Fixed,
}

/// <summary>The colours of a plate and of its content.</summary>
/// <param name="Ink">The colour of texts and icons on it that don't set one.</param>
readonly record struct PlateColors(Color Fill, Color Line, float LineWidth, Color? Ink, float Opacity)
{
    public static PlateColors Lerp(in PlateColors from, in PlateColors to, float fraction) => new(
        Color.Lerp(from.Fill, to.Fill, fraction),
        Color.Lerp(from.Line, to.Line, fraction),
        fraction < 0.5f ? from.LineWidth : to.LineWidth,
        from.Ink is { } start && to.Ink is { } end ? Color.Lerp(start, end, fraction) : to.Ink,
        from.Opacity + (to.Opacity - from.Opacity) * fraction);
}

/// <summary>What the theme changes for one state. Everything else is as in the normal state.</summary>
readonly record struct PlateChange(Color? Fill, Color? Line, float? LineWidth, Color? Ink, float? Opacity)
{
    /// <summary>Combines two changes. Where both set a value, this one wins.</summary>
    public PlateChange Over(in PlateChange below) =>
        new(Fill ?? below.Fill, Line ?? below.Line, LineWidth ?? below.LineWidth, Ink ?? below.Ink,
            Opacity ?? below.Opacity);

    /// <summary>The colours, with defaults for everything that isn't set.</summary>
    public PlateColors Settle() => new(Fill ?? Color.Clear, Line ?? Color.Clear, LineWidth ?? 1, Ink, Opacity ?? 1);
}

/// <summary>A blurred, dark copy of a plate, drawn below it.</summary>
readonly record struct Shadow(float Down, float Blur, float Opacity);

/// <summary>A linear gradient over the whole plate.</summary>
sealed record GradientLook(bool Across, float[] Places, Color[] Colors);

/// <summary>
/// The look of one kind of control in each of its states. In the theme file, "Button.primary" is the look of a <see
/// cref="Button"/> whose <see cref="Control.Look"/> is "primary".
/// </summary>
public sealed class Look
{
    /// <summary>Indexed by <see cref="LookState"/>.</summary>
    internal readonly PlateChange[] Changes = new PlateChange[StateCount];

    internal readonly PlateColors[] States = new PlateColors[StateCount];

    internal static readonly int StateCount = Enum.GetValues<LookState>().Length;

    public string Name { get; internal init; } = "";

    /// <summary>The height used when a template gives none; 0 if it depends on the content.</summary>
    public float Height { get; internal init; }

    /// <summary>Space between edge and content: left, top, right, bottom.</summary>
    public Vector4 Padding { get; internal init; }

    /// <summary>The text style of the label.</summary>
    public string TextStyle { get; internal init; } = "body";

    /// <summary>Width and height of an icon.</summary>
    public float IconSize { get; internal init; }

    /// <summary>Space between the icon and the label.</summary>
    public float Gap { get; internal init; }

    /// <summary>Whether Enter presses buttons of this look, unless their template says otherwise.</summary>
    internal bool TakesEnter { get; init; }

    internal float Radius { get; init; }

    internal Shadow? Shadow { get; init; }

    internal IReadOnlyList<GradientLook> Gradients { get; init; } = [];

    /// <summary>The number of cells of a progress bar; 0 for a continuous bar.</summary>
    internal int Cells { get; init; }

    /// <summary>Whether only the left corners are rounded, for a mark at the edge of another plate.</summary>
    internal bool IsLeftEdge { get; init; }

    /// <summary>
    /// Distance from the left edge to a small tip that points to the subject of the plate; 0 for none.
    /// </summary>
    internal float Tip { get; init; }
}
