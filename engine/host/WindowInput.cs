using System.Numerics;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Reads keyboard, mouse and touches of the window.</summary>
sealed class WindowInput : IInputDevice
{
    /// <summary>The unit of "Mouse X" and "Mouse Y" a pixel.</summary>
    const float MouseUnit = 0.05f;

    static readonly (KeyboardKey, Key)[] Keys = MapKeys();

    static readonly (MouseButton, Key)[] Buttons =
    [
        (MouseButton.Left, Key.MouseLeft),
        (MouseButton.Right, Key.MouseRight),
        (MouseButton.Middle, Key.MouseMiddle),
        (MouseButton.Back, Key.MouseBack),
        (MouseButton.Forward, Key.MouseForward),
    ];

    bool isLocked;

    public void Poll()
    {
        if (isLocked != Input.PointerLocked)
        {
            isLocked = Input.PointerLocked;
            if (isLocked)
                Raylib.DisableCursor();
            else
                Raylib.EnableCursor();
        }

        foreach (var (theirs, ours) in Keys)
            Input.Change(ours, Raylib.IsKeyDown(theirs));

        foreach (var (theirs, ours) in Buttons)
            Input.Change(ours, Raylib.IsMouseButtonDown(theirs));

        var typed = "";
        for (var letter = Raylib.GetCharPressed(); letter > 0; letter = Raylib.GetCharPressed())
            typed += char.ConvertFromUtf32(letter);

        Input.Typed = typed;
        Input.Wheel = Raylib.GetMouseWheelMove();
        var moved = Raylib.GetMouseDelta();
        Input.MouseMove = new Vector2(moved.X, -moved.Y) * MouseUnit;
        Input.Pointer = DesignView.FromWindow(Raylib.GetMousePosition(), Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
    }

    static (KeyboardKey, Key)[] MapKeys()
    {
        var keys = new List<(KeyboardKey, Key)>();
        foreach (var key in Enum.GetValues<Key>())
        {
            var name = key.ToString() switch
            {
                ['D', 'i', 'g', 'i', 't', var digit] => ((DigitName)(digit - '0')).ToString(),
                var other => other,
            };
            if (Enum.TryParse<KeyboardKey>(name, out var theirs) && theirs != KeyboardKey.Null)
                keys.Add((theirs, key));
        }

        return keys.ToArray();
    }

    enum DigitName
    {
        Zero, One, Two, Three, Four, Five, Six, Seven, Eight, Nine,
    }
}
