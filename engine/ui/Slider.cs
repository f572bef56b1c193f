using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// A value between two limits, set by dragging or with the arrow keys. Changes made by code raise its event too.
/// </summary>
public class Slider : Interactive, IPointerDown, IPointerClick, IDrag
{
    /// <summary>Fraction of the whole range that one press of an arrow key moves.</summary>
    const float KeyStep = 0.05f;

    [Stored] float value;

    public float Min;
    public float Max = 1;

    public readonly Signal<float> Changed = new();

    public float Value
    {
        get => value;
        set
        {
            value = Math.Clamp(value, Min, Max);
            if (this.value == value)
                return;

            this.value = value;
            Repaint();
            Changed.Raise(value);
        }
    }

    /// <summary>Position of the knob from 0 to 1.</summary>
    public float Fraction => Max > Min ? (value - Min) / (Max - Min) : 0;

    /// <summary>At the ends, half of the knob lies outside the rectangle.</summary>
    internal override float Overhang => 12;

    public void SetWithoutNotify(float newValue)
    {
        newValue = Math.Clamp(newValue, Min, Max);
        if (value == newValue)
            return;

        value = newValue;
        Repaint();
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        // A finger may want to scroll the list around the slider. Only its movement tells, see ScreenPointer.
        if (pointer.PointerId != PointerEvent.Mouse && Owner.GetAbove<ScrollView>() is not null)
            return;

        pointer.DragsAtOnce = true;
        Follow(pointer.Position);
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        var hasFollowed = pointer.DragsAtOnce;
        if (!hasFollowed)
            Follow(pointer.Position);
    }

    public void OnDrag(PointerEvent pointer) => Follow(pointer.Position);

    void Follow(Vector2 position)
    {
        if (!CanUse || Rect.Width <= 0)
            return;

        var fraction = (Rect.FromScreen(position).X - Rect.MinX) / Rect.Width;
        Value = Min + (Max - Min) * Math.Clamp(fraction, 0, 1);
    }

    internal override bool TakeKey(Key key)
    {
        if (key is not (Key.Left or Key.Right))
            return false;

        Value += (Max - Min) * (key == Key.Left ? -KeyStep : KeyStep);
        return true;
    }
}
