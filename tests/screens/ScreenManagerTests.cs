/*
 * Tests how UIManager creates, opens, closes and destroys screens. The constructor writes four
 * small templates into a folder and adds it as an asset bundle, so that the manager finds them by
 * the names in eUItype. Three of the screens are the classes declared first: one records its
 * calls, one throws when created, and one opens another screen while it closes. The recorded calls
 * are static and outlive a test, so the constructor clears them.
 */
namespace Ironveil.Tests;

/// <summary>A page that the game itself doesn't have; its template is written below.</summary>
public class Lobby_LobbyRoomUI : UIBase
{
    public static readonly List<string> Calls = [];

    public override void OnCreate()
    {
        base.OnCreate();
        Calls.Add("create");
    }

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        Calls.Add("open " + string.Join(' ', args));
    }

    protected internal override void WhenStarted() => Calls.Add("start");
}

/// <summary>A screen that can't be created.</summary>
public class Popup_PartsInfoUI : UIBase
{
    public override void OnCreate() => throw new InvalidOperationException("on purpose");
}

/// <summary>Creates another screen while it is closing.</summary>
public class Popup_WeaponInfoUI : UIBase
{
    public override void OnClose()
    {
        base.OnClose();
        // This adds a screen while the manager may still be closing a whole group. A plain foreach
        // over a List that grows in this way would throw.
        UIManager.instance.OpenUI(eUItype.NoticeUI, bOverlap: true, bGetUI: false);
    }
}

/// <summary>Opening, finding and closing screens.</summary>
public class ScreenManagerTests : GameScreensFixture
{
    const eUItype Page = eUItype.Lobby_LobbyRoomUI;

    static UIBase? Open(eUItype screen, params object[] args) =>
        UIManager.instance.OpenUI(screen, bOverlap: false, bGetUI: false, args);

    public ScreenManagerTests()
    {
        Lobby_LobbyRoomUI.Calls.Clear();
        Write("Lobby/Lobby_LobbyRoomUI", "");
        Write("PopUp/Popup_PartsInfoUI", "");
        Write("PopUp/Popup_WeaponInfoUI", "");
        Write("PopUp/NoticeUI", """<Text field="title"/><Text field="text"/>""");
        PDAManager.Instance.AddAssetBundle(new AssetBundle("ui", new AssetSource(Path.Combine(Data, "pack"))));
    }

    /// <summary>
    /// The last part of the path is both the file name and the class, so it must be the name of a
    /// screen class.
    /// </summary>
    void Write(string path, string inside)
    {
        var file = Path.Combine(Data, "pack", "UI", path + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, $"<Screen class=\"{Path.GetFileName(path)}\">{inside}</Screen>");
    }

    [Fact]
    public void Opening_creates_a_screen_once_and_records_every_page()
    {
        var page = Open(Page, 1, "a")!;
        Host.Step();
        // "start" only comes with the next frame, while "create" and "open" are recorded during
        // the call.
        Assert.Equal(["create", "open 1 a", "start"], Lobby_LobbyRoomUI.Calls);
        Assert.Same(Screens.MainCanvas, page.Owner.Parent);
        Assert.Equal("Lobby_LobbyRoomUI", page.Name);

        // The page is already open, so the result is null, and the history (nowUI) doesn't change.
        Assert.Null(Open(Page));
        Screens.CloseUI(Page);
        Assert.False(Screens.IsOpen(Page));
        Assert.Same(page, Open(Page));
        // Closing hid the page but left its entry in the history, so two successful openings give
        // two entries.
        Assert.Equal([Page, Page], Screens.nowUI);

        // With bOverlap, a second one opens.
        Assert.NotSame(page, Screens.OpenUI(Page, bOverlap: true, bGetUI: false));
        Assert.Equal(2, Screens.GetUIGroupList(eUIGroup.Lobby).Count);
        Assert.Empty(Screens.GetUIGroupList(eUIGroup.TopMenu));
    }

    [Fact]
    public void A_screen_created_hidden_is_not_opened()
    {
        var page = Screens.GetUI<Lobby_LobbyRoomUI>(true)!;
        Host.Step();
        // A frame has passed, but "start" is missing too: a hidden page doesn't start until it is
        // opened.
        Assert.Equal(["create"], Lobby_LobbyRoomUI.Calls);
        Assert.False(Screens.IsOpen(Page));
        Assert.Empty(Screens.nowUI);
        Assert.Same(page, Open(Page));
        Host.Step();
        Assert.Equal("start", Lobby_LobbyRoomUI.Calls[^1]);
    }

    [Fact]
    public void A_screen_below_a_hidden_parent_is_not_open()
    {
        Open(Page);
        Screens.MainCanvas.SetActive(false);
        // The page itself was never closed, so its parents must be taken into account.
        Assert.False(Screens.IsOpen<Lobby_LobbyRoomUI>());
    }

    [Fact]
    public void A_screen_that_can_not_be_created_is_logged_and_not_found_again()
    {
        Assert.Null(Screens.GetUI(eUItype.Popup_PartsInfoUI, true));
        ExpectError("on purpose");
        // The exception from OnCreate was logged instead of reaching the caller, and the
        // unfinished screen must not stay in the list.
        Assert.Empty(Screens.uiList);
        // These have no template.
        Assert.Null(Screens.GetUI(eUItype.Popup_RandomWeaponUI, true));
        Assert.Null(Open(eUItype.Lobby_Begin));
        ExpectError("has no template");
    }

    [Fact]
    public void Closing_a_group_works_even_if_closing_opens_other_screens()
    {
        Open(eUItype.Popup_WeaponInfoUI);
        Open(Page);
        // The popup opens NoticeUI while this call is running. That screen stays open, but the
        // page, which was opened after the popup, must still be closed.
        Screens.CloseUI(eUIGroup.All);
        Assert.False(Screens.IsOpen(Page));
        Assert.True(Screens.IsOpen(eUItype.NoticeUI));
    }

    [Fact]
    public void A_scene_change_leaves_no_screens_and_no_page_history()
    {
        var page = Open(Page);
        Screens.DestroyAll();
        // Asking in the same frame must already give a new page, not the one being destroyed.
        Assert.NotSame(page, Screens.GetUI(Page, true));
        Host.Step();
        // The variable still holds the old object. The == of the engine's objects treats a
        // destroyed one as null, which Assert.Null would not do.
        Assert.True(page == null);
        Assert.Empty(Screens.nowUI);
        Assert.Single(Screens.uiList);
    }

    [Fact]
    public void The_back_key_goes_to_the_topmost_popup()
    {
        Assert.Null(Screens.TopPopup());
        var lower = Screens.Open<NoticeUI>()!;
        var upper = Open(eUItype.Popup_WeaponInfoUI)!;
        Assert.Same(upper, Screens.TopPopup());
        // Calling OnOpen on a popup that is already open brings it to the front again.
        lower.OnOpen([]);
        Assert.Same(lower, Screens.TopPopup());
    }
}
