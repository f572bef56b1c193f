using System.Net;
using Ironveil.Server;

namespace Ironveil.Tests;

public class StartupTests : StartupFixture
{
    [Fact]
    public void A_new_player_chooses_a_name_and_returns_to_the_lobby_without_the_popup()
    {
        using var server = StartServer();
        Scenes.LoadNow("Title");
        SignIn("Neo");
        PlayUntil(() => Screens.GetUI<Popup_Create_Nickname>(false)?.inputfield.Text.Length > 1);
        var popup = Screens.GetUI<Popup_Create_Nickname>(false)!;
        popup.OnClick_NicknameCheck();
        PlayUntil(() => popup.create_ready);
        popup.OnClick_Create();
        PlayUntilOpen<Lobby_MainUI>();
        var nick = User.nick;
        Assert.Equal(nick, Screens.GetUI<Lobby_MainUI>(false)!.PlayerName.Value);
        Assert.False(Screens.IsOpen<LoadingUI>());

        Core.instance.BackToTitle(true);
        PlayUntilOpen<LoginUI>();
        Assert.Equal("Neo", Screens.GetUI<LoginUI>(false)!.id.Text);
        SignIn("neo ");
        PlayUntilOpen<Lobby_MainUI>();
        Assert.Equal(nick, User.nick);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Ten_returns_to_the_title_leave_no_duplicates()
    {
        using var server = StartServer();
        Scenes.LoadNow("Title");
        PlayUntilOpen<LoginUI>();
        var before = Count();
        for (var i = 0; i < 10; i++)
        {
            Core.instance.BackToTitle(true);
            PlayUntil(() => !LoadSceneManager.instance.isChanging);
            PlayUntilOpen<LoginUI>();
        }

        Host.Run(1);
        Assert.Equal(before, Count());
        PlayUntil(() => server.LinkCount == 1);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// All running components by class. A second music player, canvas or network object would show up here.
    /// </summary>
    static string Count()
    {
        var counts = SceneObject.FindAll<Component>()
            .GroupBy(c => c.GetType().Name)
            .Select(g => $"{g.Key} {g.Count()}")
            .Order(StringComparer.Ordinal);
        return string.Join('\n', counts);
    }

    [Theory]
    [InlineData(null, 2043)]
    [InlineData("Android,4,,true,,,", 1611)]
    [InlineData("Android, 10 ,,true,,,", 1611)]
    public void Reasons_that_prevent_playing_are_shown_and_end_the_game(string? managerFile, int text)
    {
        using var server = managerFile is null ? null : StartServer(managerFile);
        Scenes.LoadNow("Title");
        PlayUntilOpen<TextUI>();
        Assert.Equal(TLanguageManager.GetText(text), Message.text.Value);

        Message.Onclick_OK();
        Assert.True(App.IsQuitting);
        Assert.Equal(managerFile is null ? [] : [Settings.Get("StorePage")], Host.OpenedAddresses);
    }

    [Fact]
    public void A_data_folder_that_cannot_be_written_is_named()
    {
        using var server = StartServer();
        Scenes.LoadNow("Title");
        App.DataFolder = Path.Combine(Data, "file");
        File.WriteAllText(App.DataFolder, "");
        PlayUntilOpen<TextUI>();
        Assert.Contains(App.DataFolder, Message.text.Value);
        ExpectError("GameOption");
    }

    [Theory]
    [InlineData("Android,3,,False,New maps,14:00,", "New maps", "14:00")]
    [InlineData("iOS,3,,true,a,b,", "", "")]
    [InlineData("", "", "")]
    [InlineData("Android,x,,yes,c,d,\r\nAndroid,3,,0,e,f,\r\n\r\nAndroid,3", "e", "f")]
    public void During_maintenance_the_notice_is_shown(string managerFile, string notice, string time)
    {
        using var server = StartServer(managerFile);
        Scenes.LoadNow("Title");
        PlayUntilOpen<InspectionUI>();
        var screen = Screens.GetUI<InspectionUI>(false)!;
        Assert.Equal((notice, time), (screen.NoticeText.Value, screen.InspectionTimeText.Value));
        Assert.False(Screens.IsOpen<LoginUI>());
    }

    [Fact]
    public void Without_a_session_server_the_message_offers_another_try()
    {
        using (var web = new ManagerFileServer(Open))
        {
            web.Start(IPAddress.Parse(Address), 27929);
            Scenes.LoadNow("Title");
            PlayUntilOpen<TextUI>();
        }

        using var server = StartServer();
        Message.Onclick_OK();
        PlayUntilOpen<LoginUI>();
        Assert.False(Screens.IsOpen<TextUI>());
    }

    [Theory]
    [InlineData(27930, 30001)]
    [InlineData(27931, 610)]
    [InlineData(27931, 20701)]
    public void A_login_that_fails_can_be_repeated(int port, int last)
    {
        var hidden = IPAddress.Parse(OwnAddress.Second);
        using var server = new LocalServer(Options(Open) with
        {
            Address = hidden,
            GameServers = [hidden],
            GameServerAlias = IPAddress.Parse(Address)
        });
        OnServer(server, () => server.Accounts.Rename(server.Accounts.FindOrCreate("neo@ironveil.example"), "Neo"));
        Set("ManagerFile", $"http://{hidden}:27929/ManagerFile.txt");
        using (new Relay(Address, OwnAddress.Second, 27930, port == 27930 ? last : -1, breaksOff: true))
        using (new Relay(Address, OwnAddress.Second, 27931, port == 27931 ? last : -1, breaksOff: true))
        {
            Scenes.LoadNow("Title");
            SignIn("neo");
            PlayUntilOpen<TextUI>();
            Assert.StartsWith(TLanguageManager.GetText(2045), Message.text.Value);
        }

        using var session = new Relay(Address, OwnAddress.Second, 27930, -1, breaksOff: true);
        using var lobby = new Relay(Address, OwnAddress.Second, 27931, -1, breaksOff: true);
        Message.Onclick_OK();
        PlayUntil(() => !LoadSceneManager.instance.isChanging);
        SignIn("neo");
        PlayUntilOpen<Lobby_MainUI>();
    }

    [Fact]
    public void A_refused_permission_ends_the_game()
    {
        Scenes.LoadNow("Title");
        JavaPlugin.instance.JavaClassInstance = new Device { IsPermitted = false };
        Host.Run(1);
        Assert.False(App.IsQuitting);
        App.ReportFocus(true);
        Host.Run(1);
        Assert.True(App.IsQuitting);
    }
}
