using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>Shows when the local player respawns: counts down, or names the next round.</summary>
public class ResponUI : UIBase
{
    const int BackInText = 4414;

    /// <summary>The ring around the countdown.</summary>
    public Image Image = null!;
    public Text text = null!;

    /// <summary>The plate with ring and text.</summary>
    public SceneObject countdown = null!;

    /// <summary>The plate that names the next round.</summary>
    public SceneObject nextRound = null!;

    /// <summary>The remaining seconds.</summary>
    float time;
    Routine? iTimer;

    public void StartTimer()
    {
        iTimer?.Stop();
        iTimer = StartRoutine(CountDown());
        ShowCountdown(true);
    }

    /// <summary>A player who joined late respawns in the next round, however long this one lasts.</summary>
    public void WaitForRound()
    {
        iTimer?.Stop();
        ShowCountdown(false);
    }

    void ShowCountdown(bool isShown)
    {
        countdown.SetActive(isShown);
        nextRound.SetActive(!isShown);
    }

    IEnumerator CountDown()
    {
        time = StatusSystem.ReviveTime;
        Show();
        while (time > 0)
        {
            yield return null;
            time = MathF.Max(time - Clock.Delta, 0);
            Show();
        }
    }

    void Show()
    {
        Image.FillAmount = time / StatusSystem.ReviveTime;
        text.Value = string.Format(CultureInfo.InvariantCulture, GetLanguageText(BackInText), MathF.Ceiling(time));
    }
}
