using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// How one kind of control looks in each of its states. The theme file names looks after the control and its style:
/// "Button.primary" is the look of a <see cref="Button"/> whose <see cref="Control.Look"/> is "primary".
/// </summary>
public sealed class Look
{
    public string Name { get; internal init; } = "";

    /// <summary>Height that a template may leave out; 0 where it depends on the content.</summary>
    public float Height { get; internal init; }

    /// <summary>Space between edge and content: left, top, right, bottom.</summary>
    public Vector4 Padding { get; internal init; }

    /// <summary>Text style of the label inside.</summary>
    public string TextStyle { get; internal init; } = "body";

    /// <summary>Width and height of an icon inside.</summary>
    public float IconSize { get; internal init; } = 28;

    /// <summary>Space between an icon and the label.</summary>
    public float Gap { get; internal init; } = 12;
}
