namespace Ironveil.Client;

/// <summary>A bar that fills while a key is held.</summary>
public class HoldBar : Component
{
    /// <summary>Seconds until it is full.</summary>
    public float Max = 5;
    public Image fill = null!;

    public float Value { get; private set; }

    /// <summary>Adds one frame. Returns true when the bar is full.</summary>
    public bool Hold()
    {
        Owner.SetActive(true);
        Value = MathF.Min(Value + Clock.Delta, Max);
        fill.FillAmount = Value / Max;
        return Value >= Max;
    }

    public void Release()
    {
        Owner.SetActive(false);
        fill.FillAmount = Value = 0;
    }
}
