namespace Ironveil.Client;

public sealed partial class UIManager
{
    /// <summary>Called for a page that is already open. Only repositions the character.</summary>
    void RefreshPage(eUItype uiType)
    {
        var state = uiType == eUItype.Popup_UserProfileUI ? PageState.Profile : LobbyPage.Of(uiType).Character;
        if (state is PageState.None or PageState.MainLobby)
            return;

        GetUI<Lobby_MainUI>(true)?.CharacterObjSetting(state, true);
        if (uiType == eUItype.InventoryUI && IsOpen(eUItype.Popup_LoadingUI))
            CloseUI(eUItype.Popup_LoadingUI);
    }

    /// <summary>Adds an opened page to the history and updates everything around it.</summary>
    void AddUIList(eUItype type)
    {
        if (!IsLobbyUI(type))
            return;

        if (type == eUItype.Lobby_MainUI)
            GetUI<Lobby_MainUI>(true)?.CharacterObjSetting(PageState.MainLobby, true);

        nowUI.Add(type);
        GetOpen<LobbyTopUI>()?.Surround(type);
    }
}
