using System.Collections;

namespace Ironveil.Client;

// The time until the zone does damage, and the warnings before that.
public partial class MIniSurvivorScoreUI
{
    /// <summary>The last warning that was displayed.</summary>
    public enum DieTimeChecker
    {
        notStart = 0,
        start = 1,
        last3 = 2,
        last2 = 3,
        last1 = 4,
    }

    /// <summary>The warning at three minutes. Those at two minutes and one minute follow.</summary>
    const int FirstWarningText = 7604;

    /// <summary>Shown below the clock when the zone does damage.</summary>
    const int ObliterationText = 7616;

    static readonly Color Amber = new(0.8666667f, 0.64705884f, 0.14509804f);

    public Text uiTime = null!;

    /// <summary>Describes what the clock counts.</summary>
    public TextLanguage TimeCaption = null!;
    public UiRect MessageBox = null!;
    public Text Message = null!;

    [NotStored] public DieTimeChecker dieTime;

    MiniScoreUI? Score;
    Routine? fading;

    /// <summary>The lowest remaining time so far, in seconds.</summary>
    int lastIime;

    /// <summary>The remaining time in the text, in seconds.</summary>
    int displayedTime = -1;

    /// <summary>Starts the warnings.</summary>
    public void startCount()
    {
        dieTime = DieTimeChecker.start;
        lastIime = (int)(Score?.GameTime ?? 0);
    }

    protected override void EveryFrame()
    {
        if (Score is null)
            return;

        // The chat for dead players is in the same corner.
        UseItem.Owner.SetActive(Character.MyPlayer.OrNull() is { isObserver: false, Status.IsAlive: true });
        Score.timeValue += Clock.Delta;
        // A running clock stops at 0, like the server's. Before and after the match, RemainTime may be negative, and
        // CheckTime shows 0:00.
        var secondsLeft = (int)(Score.GameTime - Score.timeValue);
        if (Score.isTimerOn)
            secondsLeft = Math.Max(secondsLeft, 0);

        Score.RemainTime = secondsLeft;
        CheckTime(secondsLeft);
        Warn(secondsLeft);
    }

    /// <summary>Shows the remaining time. The clock never goes up.</summary>
    void CheckTime(int secondsLeft)
    {
        lastIime = Math.Min(Math.Max(secondsLeft, 0), lastIime);
        if (displayedTime == lastIime)
            return;

        displayedTime = lastIime;
        uiTime.Value = $"{displayedTime / 60}:{displayedTime % 60:00}";
        uiTime.Color = displayedTime > 0 ? Amber : new Color(1, 0, 0);
    }

    /// <summary>Shows the next warning when its time has come, and at 0:00 starts the damage by the zone.</summary>
    void Warn(int secondsLeft)
    {
        // Before the first warning, the server must have started the clock.
        var isRunning = dieTime != DieTimeChecker.notStart && (dieTime != DieTimeChecker.start || Score!.isTimerOn);
        // 3 in the state start, 2 in last3, 1 in last2, and 0 in last1.
        var minutesAtNextWarning = DieTimeChecker.last1 - dieTime;
        if (!isRunning || secondsLeft > minutesAtNextWarning * 60)
            return;

        if (dieTime == DieTimeChecker.last1)
        {
            dieTime = DieTimeChecker.notStart;
            Arrow.CanTurnOnMagDamage = true;
            TimeCaption.value = ObliterationText;
            TimeCaption.SetText();
            return;
        }

        ShowMessage(FirstWarningText + (dieTime - DieTimeChecker.start));
        dieTime++;
        Arrow.Owner.SetActive(true);
    }

    /// <summary>Shows a message below the clock for a few seconds.</summary>
    public void ShowMessage(int text)
    {
        Message.Value = UIBase.GetLanguageText(text);
        fading?.Stop();
        fading = StartRoutine(TurnOffMessageBox());
    }

    IEnumerator TurnOffMessageBox()
    {
        MessageBox.Opacity = 1;
        MessageBox.Owner.SetActive(true);
        yield return Wait.Seconds(3);
        while (MessageBox.Opacity > 0.3f)
        {
            yield return Wait.Seconds(0.1);
            MessageBox.Opacity *= 0.9f;
        }

        MessageBox.Owner.SetActive(false);
    }
}
