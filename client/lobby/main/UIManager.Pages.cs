namespace Ironveil.Client;

public sealed partial class UIManager
{
    /// <summary>The value of <see cref="moves"/> when each page was last requested.</summary>
    readonly Dictionary<eUItype, int> requestedPages = [];

    /// <summary>How often the player has opened or requested a page, or gone back.</summary>
    int moves;

    /// <summary>Called when a page is requested that opens when its data has arrived.</summary>
    public void Expect(eUItype page) => requestedPages[page] = ++moves;

    /// <summary>Called when the player goes back. Requested pages don't open any more.</summary>
    public void ExpectNothing() => moves++;

    /// <summary>
    /// Whether a page whose data has arrived may open. Late data must not open it over what the player has opened
    /// since, and not again after the player has left it.
    /// </summary>
    public bool IsExpected(eUItype page) => !requestedPages.TryGetValue(page, out var move) || move == moves;

    /// <summary>Opens a page whose data has arrived, unless the player has moved on.</summary>
    public void OpenExpected(eUItype page)
    {
        if (IsExpected(page))
            OpenUI(page, bOverlap: false, bGetUI: false);
    }

    /// <summary>Closes the pages above an open page, and updates it.</summary>
    public void ReturnTo(eUItype page)
    {
        moves++;
        CloseAbove(page);
        GetOpen<LobbyTopUI>()?.ShowTopPage();
    }

    /// <summary>Closes the pages that were opened on top of a page.</summary>
    public void CloseAbove(eUItype page)
    {
        while (nowUI.Contains(page) && nowUI[^1] != page)
        {
            var top = nowUI[^1];
            nowUI.RemoveAt(nowUI.Count - 1);
            CloseIfOpen(top);
        }
    }

    /// <summary>Adds an opened page to the history and updates everything around it.</summary>
    void AddUIList(eUItype type)
    {
        if (!IsLobbyUI(type))
            return;

        moves++;
        // A room can open while the player edits the touch buttons. Closing the editor shows the top bar again.
        if (type != eUItype.ButtonSettingUI && nowUI.Remove(eUItype.ButtonSettingUI))
            CloseIfOpen(eUItype.ButtonSettingUI);

        nowUI.Add(type);
        if (GetOpen<LobbyTopUI>() is not { } bar)
            return;

        bar.CloseUI(type);
        bar.Surround(type);
    }
}
