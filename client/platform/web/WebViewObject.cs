/*
 * Downloads a page with Web.Fetch and picks its title, text and links out of the HTML with regular
 * expressions. LoadURL and GoBack change the history, then Load fetches its last entry in a
 * routine and Show fills the screen. A clicked link goes to Follow, which either sends a message
 * to the game or calls LoadURL again.
 */
using System.Collections;
using System.Net;
using System.Text.RegularExpressions;

namespace Ironveil.Client;

/// <summary>Shows the plain text of a web page, with a button for each link.</summary>
public sealed partial class WebViewObject : Component
{
    /// <summary>Links that start with this don't open a page, but send a message to the game.</summary>
    const string ToGame = "game:";

    const int LoadingText = 7904, FailedText = 7905;
    const int MaxLetters = 8000, MaxLinks = 12;

    static readonly TimeSpan Timeout = TimeSpan.FromSeconds(10);

    public Text title = null!;
    public Text body = null!;
    public UiRect links = null!;
    public SceneObject link = null!;
    public ScrollView scroll = null!;

    /// <summary>Called when the page sends a message to the game.</summary>
    [NotStored] public Action<string>? MessageReceived;

    /// <summary>
    /// The last entry is the page being shown or loaded. Going back removes it and downloads the
    /// one before again.
    /// </summary>
    readonly List<string> history = [];
    Routine? loading;

    public bool CanGoBack => history.Count > 1;

    public void LoadURL(string address)
    {
        history.Add(address);
        Load();
    }

    public void GoBack()
    {
        if (!CanGoBack)
            return;

        history.RemoveAt(history.Count - 1);
        Load();
    }

    public void OnClick_Browser() => App.OpenAddress(history[^1]);

    void Load()
    {
        // Stops waiting for the previous page, which could otherwise arrive late and replace the
        // newer one.
        loading?.Stop();
        loading = StartRoutine(Fetch(history[^1]));
    }

    IEnumerator Fetch(string address)
    {
        // This text has no title or links, so Show also clears those of the previous page.
        Show(TLanguageManager.GetText(LoadingText));
        var page = Web.Fetch(address, Timeout);
        yield return Wait.For(page);
        // A timeout, an error status and an address refused by Web.Fetch all end in the same text.
        Show(page.IsCompletedSuccessfully ? Web.ToText(page.Result) : TLanguageManager.GetText(FailedText));
    }

    void Show(string page)
    {
        title.Value = Plain(Title().Match(page).Groups[1].Value);
        // Unseen elements must go before Plain, which removes only the tags and would leave the
        // code of scripts in the text.
        body.Value = Plain(Unseen().Replace(page, ""));
        foreach (var old in links.Children.ToArray())
        {
            old.Owner.SetActive(false);
            SceneObject.Destroy(old.Owner);
        }

        // Searches the whole page, so links in the navigation get buttons although its text is
        // left out of the body.
        foreach (var match in Link().Matches(page).Take(MaxLinks))
        {
            var button = SceneObject.Copy(link, links);
            button.SetActive(true);
            button.GetBelow<Text>()!.Value = Plain(match.Groups[2].Value);
            button.Get<Button>()!.Clicked.Listeners += () => Follow(WebUtility.HtmlDecode(match.Groups[1].Value));
        }

        scroll.VerticalPosition = 1;
    }

    /// <summary>
    /// "game:shop" sends "shop" to the game. Other targets are resolved against the current page:
    /// "old" on /news/today leads to /news/old.
    /// </summary>
    void Follow(string target)
    {
        if (target.StartsWith(ToGame, StringComparison.Ordinal))
            MessageReceived?.Invoke(target[ToGame.Length..]);
        else if (Uri.TryCreate(new Uri(history[^1]), target, out var next))
            LoadURL(next.AbsoluteUri);
    }

    static string Plain(string html)
    {
        // Entities are decoded after the tags are removed, so an encoded angle bracket stays as
        // text and isn't taken for part of a tag.
        var paragraphs = BlockEnd()
            .Split(html)
            .Select(p => WebUtility.HtmlDecode(Blanks().Replace(Tag().Replace(p, ""), " ")).Trim());
        var text = string.Join("\n\n", paragraphs.Where(p => p.Length > 0));
        return text[..Math.Min(text.Length, MaxLetters)];
    }

    /// <summary>
    /// Singleline lets a match span line breaks. NonBacktracking keeps the time linear in the
    /// length of the page, but rules out backreferences and lookarounds in these patterns.
    /// </summary>
    const RegexOptions Options = RegexOptions.IgnoreCase | RegexOptions.Singleline | RegexOptions.NonBacktracking;

    [GeneratedRegex("<title>(.*?)</title>", Options)]
    private static partial Regex Title();

    [GeneratedRegex("<(?:title|script|style|h1|nav)[ >].*?</(?:title|script|style|h1|nav)>", Options)]
    private static partial Regex Unseen();

    /// <summary>
    /// Group 1 is the target, still encoded, and group 2 the caption with its tags. Only targets in
    /// double quotes match.
    /// </summary>
    [GeneratedRegex("<a [^>]*href=\"([^\"]*)\"[^>]*>(.*?)</a>", Options)]
    private static partial Regex Link();

    [GeneratedRegex(@"</(?:p|h\d|li|div|tr)>|<br ?/?>", Options)]
    private static partial Regex BlockEnd();

    [GeneratedRegex("<[^>]*>", Options)]
    private static partial Regex Tag();

    [GeneratedRegex(@"\s+")]
    private static partial Regex Blanks();
}
