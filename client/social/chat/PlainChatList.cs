using System.Collections;

namespace Ironveil.Client;

/// <summary>
/// The lines of the test chats <see cref="ChattingUI"/> and <see cref="SocialChatting"/>. Each line is a single text
/// with name and message.
/// </summary>
public sealed class PlainChatList : Component
{
    const double LayoutSeconds = 0.1;

    public ScrollView scrollView = null!;
    public Transform contentTr = null!;
    public Text line = null!;

    /// <param name="maxLines">The maximum number of lines; the oldest one is removed.</param>
    public void Write(string name, string words, int maxLines = int.MaxValue)
    {
        var lines = Rows.Of<Text>(contentTr).ToList();
        var text = lines.Count < maxLines ? Rows.Add(contentTr, line) : lines[0];
        text.Value = PlayerText.OneLine($"{name} : {words}");
        text.Transform.SetAsLastSibling();
    }

    public void Clear() => Rows.Hide(contentTr);

    /// <summary>Waits until a new line has its height.</summary>
    public void ScrollToEnd() => StartRoutine(Scroll());

    IEnumerator Scroll()
    {
        yield return Wait.Seconds(LayoutSeconds);
        // 0 is the bottom.
        scrollView.VerticalPosition = 0;
    }
}
