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

    /// <summary>
    /// Called instead of opening a page that is already open. Puts the lobby's character where the page shows it. The
    /// inventory has been requested with the busy popup, which would stay open.
    /// </summary>
    void RefreshPage(eUItype uiType)
    {
        var state = uiType == eUItype.Popup_UserProfileUI ? PageState.Profile : LobbyPage.Of(uiType).Character;
        if (state is PageState.None or PageState.MainLobby)
            return;

        GetUI<Lobby_MainUI>(true)?.CharacterObjSetting(state, isMyProfile: true);
        if (uiType == eUItype.InventoryUI && IsOpen(eUItype.Popup_LoadingUI))
            CloseUI(eUItype.Popup_LoadingUI);
    }

    /// <summary>Adds an opened page to the history and updates everything around it.</summary>
    void AddUIList(eUItype type)
    {
        if (!IsLobbyUI(type))
            return;

        if (type == eUItype.Lobby_MainUI)
            GetUI<Lobby_MainUI>(true)?.CharacterObjSetting(PageState.MainLobby, isMyProfile: true);

        moves++;
        nowUI.Add(type);
        GetOpen<LobbyTopUI>()?.Surround(type);
    }
}
