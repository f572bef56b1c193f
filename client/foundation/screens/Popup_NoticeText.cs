namespace Ironveil.Client;

/// <summary>A line at the top of the screen that goes by itself.</summary>
public sealed class Popup_NoticeText : UIBase
{
    public Text noticeText = null!;

    /// <summary>Shows a text for so many seconds.</summary>
    public void Init(string noticeStr, float sec)
    {
    }
}
