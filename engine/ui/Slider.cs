namespace Ironveil.Engine;

/// <summary>A value between two ends, set by dragging; also tells changes that code makes.</summary>
public class Slider : Interactive
{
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

    /// <summary>How far the knob stands along the way, from 0 to 1.</summary>
    public float Share => Max > Min ? (value - Min) / (Max - Min) : 0;

    public void SetWithoutNotify(float newValue)
    {
        value = Math.Clamp(newValue, Min, Max);
        Repaint();
    }
}
