namespace Ironveil.Tests;

// What has to be true whenever the player could read the page in peace.
public partial class WildLobbyTests
{
    static LobbyTopUI Bar => Screens.GetUI<LobbyTopUI>(false)!;

    static string TextOf(int number) => TLanguageManager.GetText(number);

    /// <summary>Checks that everything around the page on top belongs to it.</summary>
    void CheckPage()
    {
        // The tutorial covers most of a page, and the prize of a capsule machine all of it.
        if (Tutorial.IsTutorial() || Screens.GetOpen<LobbyShopUI>() is { CapsuleShop.resultPopUp.Active: true })
            return;

        var pages = Screens.GetUIGroupList(eUIGroup.Lobby).Where(ui => ui.Owner.IsShown).ToArray();
        var top = pages.MaxBy(ui => ui.Transform.SiblingIndex)!;
        Demand(top.Name == $"{Screens.nowUI[^1]}", $"{top.Name} covers the page that counts as the top one");
        Demand(Screens.nowUI.Distinct().Count() == Screens.nowUI.Count, "a page is in the history twice");
        Demand(Screens.nowUI.TrueForAll(Screens.IsOpen), "a closed page is in the history");
        Demand(pages.Length == Screens.nowUI.Count, "an open page is not in the history");

        var page = Screens.nowUI[^1];
        var expected = LobbyPage.Of(page);
        // The editor for touch buttons covers the bar.
        if (page == eUItype.ButtonSettingUI)
            return;

        Demand(Bar.exitBtn.Active == !expected.IsMainPage, "wrong back button");
        Demand(Bar.bottomMenu.Active == expected.IsMainPage, "wrong menus");
        Demand(Bar.propertyBox.Active == expected.HasMoney, "the money is only visible on some pages");
        var hasChat = expected.HasChat && !Bar.chattingObj.onChattingWindow;
        Demand(Bar.defultChattingBox.Active == hasChat, "the chat line is only visible on some pages");
        // A room has its own name.
        if (page != eUItype.Lobby_EnterRoomUI && !expected.IsMainPage)
            Demand(Bar.exitButtonText.Value == TextOf(expected.Title), $"the title is {Bar.exitButtonText.Value}");

        CheckCharacter(expected);
        CheckPossessions();
    }

    void CheckCharacter(LobbyPage page)
    {
        var lobby = Screens.GetUI<Lobby_MainUI>(false)!;
        // Profiles show a character of their own, and a player without a character has nothing to show.
        if (Screens.IsOpen<Popup_UserProfileUI>() || lobby.characterObj == null)
            return;

        var state = page.Character;
        if (page.HasTabsForCharacter && Screens.GetUI<LobbyShopUI>(false)!.curShopType is not
            (eShopType.Character or eShopType.Weapon))
            state = PageState.None;

        Demand(lobby.characterObj.Active == (state != PageState.None), $"the character should be {state}");
        var control = lobby.Get<RawImageControl>()!;
        var shown = control switch
        {
            { isInven: true } => PageState.Inventory,
            { isShop: true } => PageState.Shop,
            { isProfile: true } => PageState.Profile,
            _ => PageState.None,
        };
        var isBesidePage = state is PageState.Inventory or PageState.Shop;
        Demand(!lobby.characterObj.Active || shown == (isBesidePage ? state : PageState.None),
            $"the character stands as in {shown}");
    }

    void CheckPossessions()
    {
        var fault = Record.Exception(AssertAgreed);
        Demand(fault is null, fault?.Message);
        string[] money = [Bar.uiGold.Value, Bar.uiCash.Value, Bar.uiClanCoin.Value];
        Demand(money.SequenceEqual(new[] { User.salary, User.cash, User.clan_coin }.Select(UIBase.GetMoneyToString)),
            $"the bar shows {string.Join(", ", money)}");
        CheckRelations();
    }
}
