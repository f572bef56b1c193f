using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A keyboard, mouse and touch screen controlled by code, for tests and for scripts that play the game. Everything
/// done between two frames arrives together in the next one.
/// </summary>
public sealed class ScriptedInput : IInputDevice
{
    readonly List<(Key Key, bool Down, Vector2 Mouse)> changes = [];
    readonly List<Touch> touches = [];
    Vector2 pointer = new(-1, -1);
    Vector2 mouse;
    float wheel;
    string typed = "";

    /// <summary>Replaces the real input devices.</summary>
    public ScriptedInput() => Input.Device = this;

    /// <summary>Moves the pointer, in design units from the bottom left.</summary>
    public void PointAt(Vector2 position) => pointer = position;

    public void Press(Key key) => changes.Add((key, true, mouse));

    public void Release(Key key) => changes.Add((key, false, mouse));

    public void Type(string text) => typed += text;

    /// <summary>The keys that differ from a US keyboard, with their letters.</summary>
    public Dictionary<Key, char> Layout { get; } = [];

    public void TurnWheel(float notches) => wheel += notches;

    /// <summary>Moves a locked mouse, in the unit of <see cref="Input.MouseMove"/>.</summary>
    public void MoveMouse(Vector2 movement) => mouse += movement;

    public void AddTouch(Touch touch) => touches.Add(touch);

    char? IInputDevice.LetterOn(Key key) => Layout.TryGetValue(key, out var letter) ? letter : null;

    void IInputDevice.Poll()
    {
        foreach (var (key, down, mouseThen) in changes)
            Input.Change(key, down, movedSince: mouse - mouseThen);

        Input.Pointer = pointer;
        Input.MouseMove = mouse;
        Input.Wheel = wheel;
        Input.Typed = typed;
        Input.Touches = touches.ToArray();
        changes.Clear();
        touches.Clear();
        mouse = Vector2.Zero;
        wheel = 0;
        typed = "";
    }
}
