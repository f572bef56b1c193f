namespace Ironveil.Client;

/// <summary>Fills while a key is held.</summary>
public class HoldBar : Component
{
    /// <summary>Seconds until it is full.</summary>
    public float Max = 5;
    public Image fill = null!;

    public float Value { get; private set; }

    /// <summary>Shows one more frame of holding; true when that fills it.</summary>
    public bool Hold()
    {
        Owner.SetActive(true);
        Value = MathF.Min(Value + Clock.Delta, Max);
        fill.FillAmount = Value / Max;
        return Value >= Max;
    }

    public void LetGo()
    {
        Owner.SetActive(false);
        fill.FillAmount = Value = 0;
    }
}
