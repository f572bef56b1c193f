/*
 * Gives keyboard keys and mouse buttons one shared type, so Input tracks both in the same sets.
 */
namespace Ironveil.Engine;

/// <summary>Keys of the keyboard and buttons of the mouse.</summary>
public enum Key
{
    None,
    /// <summary>
    /// Input.LetterOn falls back to 'A' + (key - Key.A), so these must stay adjacent and
    /// alphabetical.
    /// </summary>
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    /// <summary>
    /// FreePointer.TakeChoice computes Digit1 + choice, so choice 2 must land on Digit3.
    /// </summary>
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Up, Down, Left, Right,
    Home, End, PageUp, PageDown, Insert, Delete, Backspace,
    Enter, Escape, Space, Tab,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt,
    Minus, Equal, LeftBracket, RightBracket, Backslash, Semicolon, Apostrophe, Comma, Period, Slash, Grave,
    MouseLeft, MouseRight, MouseMiddle, MouseBack, MouseForward,
}
