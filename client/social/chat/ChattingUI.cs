namespace Ironveil.Client;

/// <summary>A chat for testing. Messages are not sent.</summary>
public sealed class ChattingUI : UIBase
{
    const string OwnName = "TestID";

    public PlainChatList lines = null!;
    public InputField input = null!;

    public void OnClick_Send()
    {
        lines.Write(OwnName, input.Text);
        lines.ScrollToEnd();
    }

    public void OnClick_Tab() => lines.Clear();
}
