namespace Ironveil.Client;

public sealed partial class UIManager
{
    /// <summary>A page is opened that is showing already: only the lobby around it follows.</summary>
    void RefreshPage(eUItype uiType)
    {
        PageState? place = uiType switch
        {
            eUItype.LobbyShopUI => PageState.Shop,
            eUItype.Popup_UserProfileUI => PageState.Profile,
            eUItype.InventoryUI => PageState.Inventory,
            _ => null,
        };
        if (place is null)
            return;

        GetUI<Lobby_MainUI>(true)?.CharacterObjSetting(place.Value, true);
        if (uiType == eUItype.InventoryUI && IsOpen(eUItype.Popup_LoadingUI))
            CloseUI(eUItype.Popup_LoadingUI);
    }

    /// <summary>Notes an opened page for the way back and fits the lobby's top bar to it.</summary>
    void AddUIList(eUItype type)
    {
        if (!IsLobbyUI(type))
            return;

        if (type == eUItype.Lobby_MainUI)
            GetUI<Lobby_MainUI>(true)?.CharacterObjSetting(PageState.MainLobby, true);

        nowUI.Add(type);
        if (IsOpen(eUItype.LobbyTopUI) && GetUI<LobbyTopUI>(false) is { } bar)
            FitTopBar(bar, type);
    }

    static void FitTopBar(LobbyTopUI bar, eUItype page)
    {
        bar.PropertySetting(false);
        bar.ShowTitle(page);
        switch (page)
        {
            case eUItype.Lobby_MainUI:
                bar.PropertySetting(true);
                return;

            case eUItype.LoginUI:
                break;

            case eUItype.ChannelSelectUI or eUItype.ServerSelectUI or eUItype.LobbyMailUI:
                bar.BottomMenuSetting(false);
                bar.exitButtonSetting(true);
                break;

            case eUItype.Lobby_EnterRoomUI or eUItype.Lobby_WaitingRoomUI:
                ClearLobby(bar, character: false);
                bar.DefultChattingSetting(true, true);
                return;

            case eUItype.LobbyShopUI or eUItype.InventoryUI:
                bar.PropertySetting(true);
                ClearLobby(bar, character: page == eUItype.InventoryUI);
                break;

            case eUItype.RankingUI or eUItype.Lobby_EventPageUI or eUItype.EmbleUI or eUItype.Lobby_OptionUI
                or eUItype.LobbyClanUI or eUItype.LobbyFriendsUI or eUItype.Lobby_BattlePass:
                ClearLobby(bar, character: false);
                break;

            default:
                bar.exitButtonSetting(true);
                break;
        }

        bar.DefultChattingSetting(false, false);
        bar.MainChattingSetting(false);
    }

    static void ClearLobby(LobbyTopUI bar, bool character)
    {
        bar.exitButtonSetting(true);
        bar.CharacterOnOffSetting(character);
        bar.BottomMenuSetting(false);
        bar.OnClick_Menu(true);
    }
}
