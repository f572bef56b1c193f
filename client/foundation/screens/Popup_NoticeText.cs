using System.Collections;

namespace Ironveil.Client;

/// <summary>A short message at the top of the screen that disappears by itself.</summary>
public sealed class Popup_NoticeText : UIBase
{
    public Text noticeText = null!;

    Routine? closing;

    /// <summary>Shows a text for a time in seconds.</summary>
    public void Init(string noticeStr, float sec)
    {
        noticeText.Value = noticeStr;
        closing?.Stop();
        closing = StartRoutine(CloseAfter(sec));
    }

    /// <summary>
    /// Also called when the parent is hidden, which ends the timer. The message then has to be hidden too, or it would
    /// reappear with the parent and stay.
    /// </summary>
    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        Owner.SetActive(false);
    }

    IEnumerator CloseAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        OnClose();
    }
}
