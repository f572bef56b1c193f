using System.Collections;

namespace Ironveil.Client;

// Going back from page to page.
public partial class LobbyTopUI
{
    /// <summary>
    /// The history of pages, the top one last. A page can be in it several times. Closed pages are skipped.
    /// </summary>
    static List<eUItype> Opened => Screens.nowUI;

    /// <summary>Leaves the top page after a short delay.</summary>
    public void OnClick_Back()
    {
        Screens.Wait();
        StartRoutine(LeavePageLater());
    }

    IEnumerator LeavePageLater()
    {
        yield return Engine.Wait.Seconds(backbuttonDelayTime);
        LeavePage();
    }

    /// <summary>Leaves the top page at once.</summary>
    public void LeavePage()
    {
        RemoveClosedPages();
        Screens.ExpectNothing();
        enterroomCheck = false;
        if (Opened.Count > 0)
            Leave(Opened[^1]);

        // The room closes when the server has answered, which then calls LeaveEnterRoom.
        if (enterroomCheck)
            return;

        if (noRemoveCheck)
        {
            noRemoveCheck = false;
            Surround(eUItype.Lobby_MainUI);
        }
        else if (Opened.Count > 0)
        {
            Opened.Remove(Opened[^1]);
            RemoveClosedPages();
            ShowTopPage();
        }

        Screens.StopWaiting();
    }

    /// <summary>Removes pages that were closed in other ways from the history. The main page is never closed.</summary>
    static void RemoveClosedPages()
    {
        while (Opened.Count > 1 && !Screens.IsOpen(Opened[^1]))
            Opened.Remove(Opened[^1]);
    }

    /// <summary>
    /// Closes a page. The main page and a room stay open, which <see cref="noRemoveCheck"/> and
    /// <see cref="enterroomCheck"/> tell the caller.
    /// </summary>
    void Leave(eUItype page)
    {
        switch (page)
        {
            case eUItype.Lobby_MainUI:
                noRemoveCheck = true;
                return;
            case eUItype.Lobby_EnterRoomUI:
                enterroomCheck = true;
                Screens.GetUI<Lobby_EnterRoomUI>(true)?.GameServer_LeaveRoom_Req();
                return;
            case eUItype.Lobby_WaitingRoomUI when Screens.IsOpen(page):
                // This has no lasting effect, because the page shows its filters whenever it opens.
                Screens.GetUI<Lobby_WaitingRoomUI>(false)?.OnClick_DivisionRoomFilter(waitingRoomOff: true);
                break;
            default:
                if (LobbyPage.Of(page).RoomStatus is not null)
                    SendRoomStatus(StatusOn(Opened.SkipLast(1).LastOrDefault()));

                break;
        }

        if (Screens.GetUI(page, true) is { } screen)
            Screens.UIBack(screen);
    }

    /// <summary>Called when another page is on top again.</summary>
    public void ShowTopPage()
    {
        var page = Opened[^1];
        Surround(page);
        if (page == eUItype.Lobby_MainUI)
            SendMailCheck();
        else if (page == eUItype.InventoryUI)
            Screens.GetUI<InventoryUI>(true)?.InventoryRenew();
    }

    /// <summary>Shows or hides everything around a page.</summary>
    public void Surround(eUItype type)
    {
        var page = LobbyPage.Of(type);
        ShowTitle(type);
        PropertySetting(page.HasMoney);
        exitButtonSetting(!page.IsMainPage);
        BottomMenuSetting(page.IsMainPage);
        CloseSlideMenu();
        DefultChattingSetting(page.HasChat, isLeft: !page.IsMainPage);
        if (!page.HasChat)
            MainChattingSetting(false);

        Lobby?.PlaceCharacter();
    }

    /// <summary>Called when the room page has closed.</summary>
    public void LeaveEnterRoom()
    {
        enterroomCheck = false;
        if (Opened.Count > 0)
            ShowTopPage();
    }

    /// <summary>
    /// The back key closes whatever is on top: a web page, the menu, a popup, a page, and finally the game.
    /// </summary>
    /// <returns>
    /// Whether the key was handled at once. False if no page is open, or if the page on top closes after the usual
    /// delay.
    /// </returns>
    bool GoBackByKey()
    {
        if (Tutorial.IsTutorial() || Screens.IsOpen(eUItype.StopWnd) || Screens.IsWaiting)
            return true;

        if (Screens.IsOpen(eUItype.WebViewController))
        {
            if (WebViewManager.Instance.checkCanGoBack())
                WebViewManager.Instance.BackWebVies();
            else
                Screens.GetUI<WebViewController>(false)?.cancle_btn();

            return true;
        }

        if (Screens.TopPopup() is { } popup)
        {
            BackSoundPlay();
            popup.OnBackKey();
            return true;
        }

        if (Opened.Count == 0)
            return false;

        BackSoundPlay();
        if (onMenu || Survival_Help_Pop.Active)
        {
            CloseSlideMenu();
            OnClick_Survival_Help(false);
            return true;
        }

        if (Opened is [eUItype.Lobby_MainUI])
        {
            AskToQuit();
            return true;
        }

        OnClick_Back();
        return false;
    }

    /// <summary>The back key plays the sound of the back button.</summary>
    static void BackSoundPlay() => ButtonAnimation.PlayButtonSound();

    public void AskToQuit()
    {
        CloseSlideMenu();
        Screens.OpenTextUI(
            GetLanguageText(Texts.QuitTitle, isCapital: true), GetLanguageText(Texts.QuitQuestion),
            GetLanguageText(Texts.Yes, isCapital: true), GetLanguageText(Texts.No, isCapital: true), Quit);
    }

    /// <summary>Callback for the question whether to quit the game.</summary>
    public void Quit(bool isOk)
    {
        if (isOk)
            Lobby?.OnClick_Quit();
    }
}
