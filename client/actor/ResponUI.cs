/*
 * Drains a ring image from full to empty over StatusSystem.ReviveTime seconds, one step per frame.
 */
using System.Collections;

namespace Ironveil.Client;

/// <summary>Counts down to the own player's return.</summary>
public class ResponUI : UIBase
{
    /// <summary>The ring.</summary>
    public Image Image = null!;

    /// <summary>Seconds left.</summary>
    float time;

    public void StartTimer()
    {
        // A countdown still running would lower the same time field too, emptying the ring twice
        // as fast.
        StopAllRoutines();
        StartRoutine(CountDown());
    }

    IEnumerator CountDown()
    {
        time = StatusSystem.ReviveTime;
        Image.FillAmount = 1;
        while (time > 0)
        {
            yield return null;
            time -= Clock.Delta;
            // The last step can take time below zero.
            Image.FillAmount = MathF.Max(time, 0) / StatusSystem.ReviveTime;
        }
    }
}
