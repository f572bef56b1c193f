namespace Ironveil.Client;

/// <summary>A panel that shows the messages of a channel. It can't send any.</summary>
public sealed class SocialChatting : Component
{
    public const string Channel = "Test_Channel";

    const int MaxLines = 30;

    public PlainChatList lines = null!;

    public void OnClick_Send() => lines.ScrollToEnd();

    public void onMulticastChannelReceived(string sender, string text) => lines.Write(sender, text, MaxLines);
}
