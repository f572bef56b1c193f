namespace Ironveil.Client;

/// <summary>The fingers on the screen, with what each has done so far.</summary>
public class TouchManager
{
    public static TouchManager inst { get; } = new();

    /// <summary>By finger id.</summary>
    public Dictionary<int, TouchControlInfo> Touches { get; } = [];

    public int TouchCount { get; private set; }

    public void UpdateTouch()
    {
    }

    public void UpdateSafelyRemoveTouch()
    {
    }

    public void SetTouch(Touch touch)
    {
    }

    /// <summary>Forgets a finger at the next update.</summary>
    public void AddSafelyRemoveTouch(int touchID)
    {
    }
}
