using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Passes keys and typed text to the control with the keyboard focus, and moves the focus between controls.
/// </summary>
static class ScreenKeys
{
    /// <summary>Seconds until a held key repeats.</summary>
    const double FirstRepeat = 0.45;

    /// <summary>Seconds between two repetitions.</summary>
    const double NextRepeat = 0.035;

    static Key heldKey;
    static double nextRepeatTime;

    public static void Run()
    {
        var control = Focus.Current;
        // While the mouse turns the view the player is in the game, so only typing continues.
        var isInGame = Input.PointerLocked && control is not InputField;
        if (control is not null && (isInGame || !control.CanUse))
            Focus.Set(null);

        if (Input.Typed != "")
            (Focus.Current as InputField)?.Write(Input.Typed);

        foreach (var key in Input.PressedKeys)
        {
            var isMouseButton = key >= Key.MouseLeft;
            if (isMouseButton)
                continue;

            heldKey = key;
            nextRepeatTime = Clock.Now + FirstRepeat;
            HandleKey(key, isRepeated: false);
        }

        if (heldKey == Key.None)
            return;

        if (!Input.IsHeld(heldKey))
        {
            heldKey = Key.None;
        }
        else if (Clock.Now >= nextRepeatTime)
        {
            nextRepeatTime = Clock.Now + NextRepeat;
            HandleKey(heldKey, isRepeated: true);
        }
    }

    static void HandleKey(Key key, bool isRepeated)
    {
        // A held Enter must not answer one popup after the other.
        if (key == Key.Enter && isRepeated)
            return;

        // These keys must not press a control below a popup. In a text field, a space is only a character.
        var canPress = key == Key.Enter || key == Key.Space && Focus.Current is not InputField;
        if (canPress && Focus.Current is { } focused && FocusOrder.IsCovered(focused))
        {
            Focus.Set(null);
            // The popup appeared while the player was typing, so this Enter isn't an answer to it.
            if (focused is InputField)
            {
                Input.Take(key);
                return;
            }
        }

        var control = Focus.Current;
        if (control?.TakeKey(key) == true)
        {
            Input.Take(key);
            // In a field that doesn't handle Enter itself, it presses the button of the same screen.
            var pressesButton = key == Key.Enter && control is InputField { Submitted.HasListeners: false };
            if (pressesButton && FocusOrder.AnswerButton() is { } button
                && button.Owner.IsWithin(FocusOrder.ScreenOf(control)))
                button.Use();

            return;
        }

        switch (key)
        {
            case Key.Tab when !Input.PointerLocked:
                MoveFocusTo(FocusOrder.Next(control, Input.WithShift));
                break;
            case Key.Enter or Key.Space when !isRepeated && control is not null:
                Input.Take(key);
                control.Use();
                break;
            case Key.Enter when !Input.PointerLocked && FocusOrder.AnswerButton() is { } answer:
                Input.Take(key);
                answer.Use();
                break;
            case Key.Up or Key.Down or Key.Left or Key.Right when control is not null:
                var direction = key switch
                {
                    Key.Up => Vector2.UnitY,
                    Key.Down => -Vector2.UnitY,
                    Key.Left => -Vector2.UnitX,
                    _ => Vector2.UnitX,
                };
                MoveFocusTo(FocusOrder.Towards(control, direction));
                break;
        }
    }

    static void MoveFocusTo(Interactive? next)
    {
        if (next is null)
            return;

        Focus.ShowsRing = true;
        Focus.Set(next);
        next.ReachedByKey();
        next.Owner.GetAbove<ScrollView>()?.Reveal(next.Rect);
    }

    public static void Reset() => heldKey = Key.None;
}
