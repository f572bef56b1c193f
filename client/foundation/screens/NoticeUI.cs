namespace Ironveil.Client;

/// <summary>A message without an answer; whoever shows it closes it.</summary>
public sealed class NoticeUI : UIBase
{
    public Text title = null!;
    public Text text = null!;
}
