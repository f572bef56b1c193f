namespace Ironveil.Client;

/// <summary>Tracks the fingers on the screen.</summary>
public class TouchManager
{
    readonly List<int> removeTouchList = [];
    readonly List<int> liftedFingers = [];

    static TouchManager() => Host.Resetting += () => inst = new TouchManager();

    public static TouchManager inst { get; private set; } = new();

    /// <summary>By finger id.</summary>
    public Dictionary<int, TouchControlInfo> Touches { get; } = [];

    /// <summary>The number of fingers at the last update.</summary>
    [Unused]
    public int TouchCount { get; private set; }

    /// <summary>Processes the touches of this frame.</summary>
    public void UpdateTouch()
    {
        UpdateSafelyRemoveTouch();
        liftedFingers.Clear();
        liftedFingers.AddRange(Touches.Keys);
        foreach (var touch in Input.Touches)
        {
            SetTouch(touch);
            liftedFingers.Remove(touch.FingerId);
        }

        foreach (var finger in liftedFingers)
            Touches.Remove(finger);

        TouchCount = Touches.Count;
    }

    /// <summary>Removes the fingers that were marked for removal.</summary>
    public void UpdateSafelyRemoveTouch()
    {
        foreach (var finger in removeTouchList)
            Touches.Remove(finger);

        removeTouchList.Clear();
    }

    /// <summary>Adds or updates a finger.</summary>
    public void SetTouch(Touch touch)
    {
        // Never true at the moment: only UpdateTouch calls this method, after it has removed all marked fingers.
        if (removeTouchList.Remove(touch.FingerId))
            Touches.Remove(touch.FingerId);

        if (Touches.TryGetValue(touch.FingerId, out var known))
            known.Update(touch);
        else
            Touches.Add(touch.FingerId, new TouchControlInfo(touch));
    }

    /// <summary>Marks a finger for removal at the next update, so that a running loop isn't disturbed.</summary>
    public void AddSafelyRemoveTouch(int touchID)
    {
        if (!removeTouchList.Contains(touchID))
            removeTouchList.Add(touchID);
    }
}
