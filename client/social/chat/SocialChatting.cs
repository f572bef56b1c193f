namespace Ironveil.Client;

/// <summary>
/// A panel that shows the messages of a test channel. Its button only scrolls to the newest one. Nothing opens it.
/// </summary>
public sealed class SocialChatting : Component
{
    [Unused] public const string Channel = "Test_Channel";

    const int MaxLines = 30;

    public PlainChatList lines = null!;

    public void OnClick_Send() => lines.ScrollToEnd();

    [Unused]
    public void onMulticastChannelReceived(string sender, string text) => lines.Write(sender, text, MaxLines);
}
