using System.Numerics;

namespace Ironveil.Engine;

/// <summary>What a control can be in; of several that hold, the last one counts.</summary>
public enum LookState
{
    Normal,
    Hover,

    /// <summary>Chosen, switched on, open, or typed into.</summary>
    On,
    Pressed,
    Wrong,
    Disabled,

    /// <summary>Disabled, but the chosen one; looks that don't say more show it as disabled.</summary>
    Fixed,
}

/// <summary>The colours of a plate and of what stands on it.</summary>
/// <param name="Ink">Of texts and icons on it that have no colour of their own.</param>
readonly record struct PlateColors(Color Fill, Color Line, float LineWidth, Color? Ink, float Opacity)
{
    public static PlateColors Lerp(in PlateColors from, in PlateColors to, float share) => new(
        Color.Lerp(from.Fill, to.Fill, share),
        Color.Lerp(from.Line, to.Line, share),
        share < 0.5f ? from.LineWidth : to.LineWidth,
        from.Ink is { } start && to.Ink is { } end ? Color.Lerp(start, end, share) : to.Ink,
        from.Opacity + (to.Opacity - from.Opacity) * share);
}

/// <summary>What a theme says about one state; the rest is as in the normal one.</summary>
readonly record struct PlateChange(Color? Fill, Color? Line, float? LineWidth, Color? Ink, float? Opacity)
{
    public PlateChange Over(in PlateChange below) =>
        new(Fill ?? below.Fill, Line ?? below.Line, LineWidth ?? below.LineWidth, Ink ?? below.Ink, Opacity ?? below.Opacity);

    public PlateColors Settle() => new(Fill ?? Color.Clear, Line ?? Color.Clear, LineWidth ?? 1, Ink, Opacity ?? 1);
}

/// <summary>A blurred dark copy of a plate below it.</summary>
readonly record struct Shadow(float Down, float Blur, float Opacity);

/// <summary>A linear gradient over the whole plate.</summary>
sealed record GradientLook(bool Across, float[] Places, Color[] Colors);

/// <summary>
/// How one kind of control looks in each of its states. The theme file names looks after the control and its style:
/// "Button.primary" is the look of a <see cref="Button"/> whose <see cref="Control.Look"/> is "primary".
/// </summary>
public sealed class Look
{
    /// <summary>By <see cref="LookState"/>.</summary>
    internal readonly PlateChange[] Changes = new PlateChange[StateCount];

    internal readonly PlateColors[] States = new PlateColors[StateCount];

    internal static readonly int StateCount = Enum.GetValues<LookState>().Length;

    public string Name { get; internal init; } = "";

    /// <summary>Height that a template may leave out; 0 where it depends on the content.</summary>
    public float Height { get; internal init; }

    /// <summary>Space between edge and content: left, top, right, bottom.</summary>
    public Vector4 Padding { get; internal init; }

    /// <summary>Text style of the label inside.</summary>
    public string TextStyle { get; internal init; } = "body";

    /// <summary>Width and height of an icon inside.</summary>
    public float IconSize { get; internal init; }

    /// <summary>Space between an icon and the label.</summary>
    public float Gap { get; internal init; }

    /// <summary>Buttons of this look are what Enter presses, unless their template says otherwise.</summary>
    internal bool TakesEnter { get; init; }

    internal float Radius { get; init; }

    internal Shadow? Shadow { get; init; }

    internal IReadOnlyList<GradientLook> Gradients { get; init; } = [];

    /// <summary>Parts of a bar that fills; 0 for one in one piece.</summary>
    internal int Cells { get; init; }

    /// <summary>Only the left corners are round: a mark at the edge of another plate.</summary>
    internal bool IsLeftEdge { get; init; }

    /// <summary>How far from the left edge a small tip points to what the plate is about; 0 for none.</summary>
    internal float Tip { get; init; }
}
