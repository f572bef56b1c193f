using System.Collections;

namespace Ironveil.Client;

/// <summary>The lines of one tab of the chat. It shows the latest ones and reuses the objects of older ones.</summary>
public class ChattingTypeOption : Component
{
    /// <summary>After this many seconds the list has its new height.</summary>
    const double ScrollDelay = 0.1;

    public ScrollView scrollView = null!;

    /// <summary>Hidden lines come first, then the visible ones from oldest to newest.</summary>
    public Transform contentTr = null!;

    Routine? scrolling;

    public ChatLine? Newest =>
        contentTr.Children is [.., { Owner.Active: true } last] ? last.Owner.Get<ChatLine>() : null;

    protected override void WhenEnabled() => ScrollToNewest();

    /// <summary>
    /// Adds an empty line at the end. If there are more than <paramref name="maxLines"/>, the oldest one is removed.
    /// </summary>
    public ChatLine Append(ChatLine template, int maxLines)
    {
        var line = contentTr.Children is [{ Owner.Active: false } free, ..]
            ? free.Owner.Get<ChatLine>()!
            : SceneObject.Copy(template, contentTr);
        line.Transform.SetAsLastSibling();
        line.Owner.SetActive(true);
        if (contentTr.ChildCount > maxLines)
            contentTr.Child(contentTr.ChildCount - maxLines - 1).Owner.SetActive(false);

        ScrollToNewest();
        return line;
    }

    public void Clear() => Rows.Hide(contentTr);

    void ScrollToNewest()
    {
        if (Owner.IsShown && scrolling is not { IsRunning: true })
            scrolling = StartRoutine(ScrollUp());
    }

    /// <summary>Scrolls to the end of the list once it has its new height.</summary>
    IEnumerator ScrollUp()
    {
        // A line that was added during the wait may have no height yet. Repeat until no new one has come.
        Transform? last = null;
        while (last != Newest?.Transform)
        {
            last = Newest?.Transform;
            yield return Wait.Seconds(ScrollDelay);
            scrollView.VerticalPosition = 0;
        }
    }
}
