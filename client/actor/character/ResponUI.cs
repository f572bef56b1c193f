using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>The countdown to the local player's respawn.</summary>
public class ResponUI : UIBase
{
    const int BackInText = 4414;

    /// <summary>The ring around the countdown.</summary>
    public Image Image = null!;
    public Text text = null!;

    /// <summary>The remaining seconds.</summary>
    float time;
    Routine? iTimer;

    public void StartTimer()
    {
        iTimer?.Stop();
        iTimer = StartRoutine(CountDown());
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
