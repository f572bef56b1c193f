using System.Collections;

namespace Ironveil.Client;

/// <summary>A line at the top of the screen that goes by itself.</summary>
public sealed class Popup_NoticeText : UIBase
{
    public Text noticeText = null!;

    Routine? closing;

    /// <summary>Shows a text for so many seconds.</summary>
    public void Init(string noticeStr, float sec)
    {
        noticeText.Value = noticeStr;
        closing?.Stop();
        closing = StartRoutine(CloseAfter(sec));
    }

    /// <summary>
    /// Hidden together with what it hangs in, it loses its timer. It must not come back with that and stay for ever.
    /// </summary>
    protected override void WhenDisabled() => Owner.SetActive(false);

    IEnumerator CloseAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        OnClose();
    }
}
