namespace Ironveil.Client;

/// <summary>The fingers on the screen, with what each has done so far.</summary>
public class TouchManager
{
    readonly List<int> removeTouchList = [];
    readonly List<int> gone = [];

    static TouchManager() => Host.Forgetting += () => inst = new TouchManager();

    public static TouchManager inst { get; private set; } = new();

    /// <summary>By finger id.</summary>
    public Dictionary<int, TouchControlInfo> Touches { get; } = [];

    /// <summary>Fingers at the last update.</summary>
    public int TouchCount { get; private set; }

    /// <summary>Takes in the touches of this frame.</summary>
    public void UpdateTouch()
    {
        UpdateSafelyRemoveTouch();
        gone.Clear();
        gone.AddRange(Touches.Keys);
        foreach (var touch in Input.Touches)
        {
            SetTouch(touch);
            gone.Remove(touch.FingerId);
        }

        foreach (var finger in gone)
            Touches.Remove(finger);

        TouchCount = Touches.Count;
    }

    /// <summary>Forgets the fingers that were lifted.</summary>
    public void UpdateSafelyRemoveTouch()
    {
        foreach (var finger in removeTouchList)
            Touches.Remove(finger);

        removeTouchList.Clear();
    }

    /// <summary>Adds or updates a finger. One that was to be forgotten starts anew.</summary>
    public void SetTouch(Touch touch)
    {
        if (removeTouchList.Remove(touch.FingerId))
            Touches.Remove(touch.FingerId);

        if (Touches.TryGetValue(touch.FingerId, out var known))
            known.Update(touch);
        else
            Touches.Add(touch.FingerId, new TouchControlInfo(touch));
    }

    /// <summary>Forgets a finger at the next update; until then a loop over the table may go on.</summary>
    public void AddSafelyRemoveTouch(int touchID)
    {
        if (!removeTouchList.Contains(touchID))
            removeTouchList.Add(touchID);
    }
}
