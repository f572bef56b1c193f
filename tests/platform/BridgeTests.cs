/*
 * Plays the sign-in of phone players with Google, Facebook, Apple and the publisher's button, and
 * then what depends on it: linking Facebook, the friend list, web pages, ads, sharing and the log
 * panel. Most tests begin with StartWithNeo, which picks the platform, starts a server that knows
 * Neo and opens the title. Press then clicks a sign-in button, and ContinueToLobby goes on until
 * the player's data is there. Settings such as SignIn and AppServices decide how the local
 * services answer, so they are set before the step that asks. The steps of a test build on the
 * state that earlier ones leave in User, Preferences and the service objects, so their order
 * matters.
 */
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Signing in on phones, with the local versions of the external services.</summary>
public class BridgeTests : StartupFixture
{
    /// <summary>
    /// Numbers of texts in TLanguageManager. Looking the texts up keeps the tests independent of
    /// their wording.
    /// </summary>
    const int SignInFailedText = 3435, InvitationText = 3;

    /// <summary>The name under which Apple's token is stored.</summary>
    const string AppleToken = "iOS_IdToken";

    /// <summary>
    /// Looked up anew at each use, because a test may load the title again or restart the game,
    /// after which a kept reference could belong to the old screen.
    /// </summary>
    static LoginUI Login => Screens.GetUI<LoginUI>(false)!;

    static IOSScript Apple => IOSScript.Instance;

    static FacebookScript Facebook => FacebookScript.Instance;

    /// <summary>The name of a setting, and the value with which the local services don't answer.</summary>
    const string AppServices = "AppServices", NoAnswer = "UnavailableDisabled";

    /// <summary>
    /// The platform, the method that the button calls, the choice that is stored in <see cref="LoginUI.AutoLogin"/>,
    /// and the service that the server is told.
    /// </summary>
    public static TheoryData<string, string, int, PlatformType> SignInButtons => new()
    {
        { "Phone", nameof(LoginUI.GoogleLoginButton), 2, PlatformType.Google },
        { "Phone", nameof(LoginUI.FacebookLoginButton), 3, PlatformType.Facebook },
        { "Phone", nameof(LoginUI.Paxid_GoogleLoginButton), 5, PlatformType.Google },
        { "Phone", nameof(LoginUI.Paxid__FacebookLoginButton), 6, PlatformType.Facebook },
        { "IPhone", nameof(LoginUI.IOSLoginButton), 1, PlatformType.Apple },
        { "IPhone", nameof(LoginUI.FacebookLoginButton), 3, PlatformType.Facebook },
    };

    /// <summary>
    /// Each row runs through the whole life of a sign-in. The same button is pressed three times,
    /// so a failure also has to leave it usable, and the restart relies on the choice that the
    /// successful attempt has stored.
    /// </summary>
    [Theory]
    [MemberData(nameof(SignInButtons))]
    public void Each_service_can_cancel_fail_sign_in_remember_and_sign_out(string platform, string buttonMethod,
        int choice, PlatformType service)
    {
        using var server = StartWithNeo(platform);
        foreach (var outcome in (string[])["Canceled", "NetworkError"])
        {
            // Canceling and a network error have to end alike: the same message appears, and once
            // it is closed, no busy popup is left to block the screen.
            Set("SignIn", outcome);
            Press(buttonMethod);
            PlayUntilOpen<TextUI>();
            Assert.Contains(TLanguageManager.GetText(SignInFailedText), Message.text.Value);
            Message.Onclick_OK();
            Assert.False(Screens.IsWaiting);
        }

        Set("SignIn", "Success");
        Press(buttonMethod);
        ContinueToLobby();
        Assert.Equal(("Neo", service), (User.nick, User.platform_type));
        Assert.Equal(choice, Preferences.GetInt(LoginUI.AutoLogin));

        // The game remembers the service.
        RestartGame();
        // No sign-in button is pressed after the restart, so reaching the lobby shows that the
        // stored choice was used.
        ContinueToLobby();
        Assert.Equal(("Neo", service), (User.nick, User.platform_type));

        // Signing out leads back to the buttons, and nothing is remembered.
        Screens.GetUI<Lobby_OptionUI>(true)!.LogOutToDo(true);
        PlayUntilOpen<LoginUI>();
        // If a remembered sign-in were left, it would have this second to begin. Without the wait,
        // the checks below could pass too early.
        Host.Run(1);
        Assert.True(Login.facebook_login_button.IsShown);
        Assert.False(Apple.IOSLogin || Facebook.FBLogin || GPGSscript.Instance.GPGSLogin || FacebookScript.IsLoggedIn);
        Assert.Equal("", SecureStore.Get(AppleToken));
        Assert.Null(LocalIdentity.Current.CurrentUser);
    }

    /// <summary>
    /// Signs in with one service, lets it fail at the next visit to the title, and then signs in
    /// with another under a new name. The popup that asks for a nickname shows that the server got
    /// the new account and not Neo's.
    /// </summary>
    [Theory]
    [InlineData("Phone", nameof(LoginUI.GoogleLoginButton), nameof(LoginUI.FacebookLoginButton))]
    [InlineData("IPhone", nameof(LoginUI.IOSLoginButton), nameof(LoginUI.FacebookLoginButton))]
    [InlineData("Phone", nameof(LoginUI.FacebookLoginButton), nameof(LoginUI.GoogleLoginButton))]
    [InlineData("Phone", nameof(LoginUI.GoogleLoginButton), nameof(LoginUI.Paxid_Login))]
    public void A_failed_sign_in_at_the_title_does_not_affect_the_next_service(string platform,
        string first, string second)
    {
        using var server = StartWithNeo(platform);
        Press(first);
        ContinueToLobby();

        // At the next start, the remembered service fails, so the player chooses another one and another name.
        Set("SignIn", "NetworkError");
        // Only the scene is loaded again and the game isn't restarted, so whatever the first
        // service keeps in memory is still there and could disturb the second.
        LoadSceneManager.instance.LoadScene(eSceneType.Title);
        PlayUntilOpen<TextUI>();
        Message.Onclick_OK();
        // This has to wait until the failure has been shown; set earlier, it would let the
        // remembered service succeed.
        Set("SignIn", "Success");
        PlayUntilOpen<LoginUI>();
        Press(second, "Trinity");
        // These are the first steps of ContinueToLobby, which can't be used here: it waits for the
        // lobby, but a new account gets the nickname popup first.
        PlayUntil(() => Login.platform_login_start_button.Active || User.plaform_login_ack);
        if (!User.plaform_login_ack)
            Login.OnClick_PlatformInfo_Req();

        // The account is new.
        PlayUntilOpen<Popup_Create_Nickname>();
        Assert.Contains("trinity", User.platform_id);
    }

    [Theory]
    [InlineData("IPhone", nameof(LoginUI.IOSLoginButton))]
    [InlineData("Phone", nameof(LoginUI.FacebookLoginButton))]
    public void Back_at_the_title_the_start_button_stays_even_if_the_session_server_is_slow(string platform,
        string service)
    {
        using var server = StartWithNeo(platform);
        Press(service);
        ContinueToLobby();

        // The server sends its greeting only after this.
        using var canGreet = new ManualResetEventSlim();
        IsServerHalted = true;
        // The waiting call occupies the server's loop until canGreet is set, so the title opens
        // without an answer from the server. The task is only kept here; waiting for it at this
        // point would never end, since the test itself has to set the event.
        var pause = server.Loop.Do(canGreet.Wait);
        LoadSceneManager.instance.LoadScene(eSceneType.Title);
        PlayUntilOpen<LoginUI>();
        PlayUntil(() => Login.platform_login_start_button.Active);
        // The button has to survive both half seconds, this one without the greeting and the later
        // one after it, so each gives a late change time to show.
        Host.Run(0.5);
        canGreet.Set();
        IsServerHalted = false;
        PlayUntil(() => pause.IsCompleted && User.session_server_connect);
        Host.Run(0.5);
        Assert.True(Login.platform_login_start_button.Active);
    }

    /// <summary>
    /// The typed " NEO " has to lead to the account that StartWithNeo created from "neo", so spaces
    /// around the name and capitals must not count. A name of nothing but spaces is refused, and
    /// the button has to work again afterwards.
    /// </summary>
    [Fact]
    public void The_publisher_s_button_finds_the_same_account_regardless_of_letter_case()
    {
        using var server = StartWithNeo("Phone");
        Press(nameof(LoginUI.Paxid_Login), " NEO ");
        PlayUntil(() => Login.platform_login_start_button.Active);

        // Without a name, nothing is asked, and the buttons are back.
        Login.id.Text = "  ";
        Login.OnClick_PlatformInfo_Req();
        Assert.False(Screens.IsWaiting);
        Assert.True(Login.publisherButtons.Active);
        Assert.False(Login.platform_login_start_button.Active);

        Press(nameof(LoginUI.Paxid_Login), " NEO ");
        ContinueToLobby();
        Assert.Equal("Neo", User.nick);
    }

    [Theory]
    [InlineData("Phone", nameof(LoginUI.FacebookLoginButton))]
    [InlineData("IPhone", nameof(LoginUI.IOSLoginButton))]
    public void A_player_can_sign_in_without_an_answer_from_the_app_services(string platform, string buttonMethod)
    {
        // Set before the game starts, so the app services are silent from the beginning. The
        // active start button is enough as proof that the sign-in doesn't wait for them.
        Set(AppServices, NoAnswer);
        using var server = StartWithNeo(platform);
        Press(buttonMethod);
        PlayUntil(() => Login.platform_login_start_button.Active);
    }

    [Fact]
    public void Apple_tokens_are_stored_safely_and_only_work_with_their_nonce()
    {
        using var server = StartWithNeo("IPhone");
        Press(nameof(LoginUI.IOSLoginButton));
        PlayUntil(() => Apple.IOSLogin);
        var token = SecureStore.Get(AppleToken);
        // The 64 hexadecimal digits are a SHA-256 hash of 32 bytes; the account's name follows the
        // colon.
        Assert.Matches("^[0-9a-f]{64}:", token);
        Assert.DoesNotContain(token, File.ReadAllText(Path.Combine(Data, "preferences.json")));
        // Windows has no Unix file modes, and asking for one there throws an exception.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite,
                File.GetUnixFileMode(SecureStore.FileOf(AppleToken)));

        // A token begins with the hash of a random text, the nonce, which the game has to know.
        Apple.IOSLogin = false;
        // The hash of this nonce differs from the one in the stored token, so a message has to
        // open and the player must stay signed out. The flag is cleared first because the sign-in
        // above has set it.
        Apple.StartRoutine(Apple.Auto_Firebase_Connect("another nonce"));
        PlayUntilOpen<TextUI>();
        Assert.False(Apple.IOSLogin);

        // Stores a token whose nonce the test knows, so that the same call now succeeds with
        // "abc".
        SecureStore.Set(AppleToken, IOSScript.GenerateNonce("abc") + ":neo");
        // The SHA-256 hash of "abc".
        Assert.StartsWith("ba7816bf8f01cfea", SecureStore.Get(AppleToken));
        Apple.StartRoutine(Apple.Auto_Firebase_Connect("abc"));
        PlayUntil(() => Apple.IOSLogin);
        Assert.Equal("neo", LocalIdentity.Current.CurrentUser!.DisplayName);

        // Both ways of signing in without a click have to find the stored token. The flag and the
        // id are cleared in each round, so that the result of the round before can't pass for a
        // new one.
        foreach (var signInSilently in new[] { Apple.LoginProcess, Apple.AttemptQuickLogin })
        {
            Apple.IOSLogin = false;
            User.platform_id = "";
            Apple.StartRoutine(signInSilently());
            PlayUntil(() => Apple.IOSLogin);
            Assert.Equal("neo" + Settings.Get("MailDomain"), User.platform_id);
        }
    }

    /// <summary>
    /// Players who have no e-mail all get the same placeholder, so it can't tell them apart. The
    /// account therefore has to be found by Apple's user id, here "apple.seven", while the
    /// placeholder remains only as the e-mail.
    /// </summary>
    [Fact]
    public void Apple_players_without_an_e_mail_do_not_share_an_account()
    {
        const int appleChoice = 1;
        var placeholder = Settings.Get("PlaceholderMail");
        using var server = StartWithNeo("IPhone");
        Preferences.Set(LoginUI.AutoLogin, appleChoice);
        Preferences.Set("iOS_userID", "apple.seven");
        Preferences.Set("iOS_UserEmail", placeholder);
        Apple.Auto_GetUserInfo();
        Assert.Equal(("apple.seven", placeholder), (User.platform_id, User.User_email));
    }

    /// <summary>
    /// The answer is handed straight to the callback. It has to change the remembered choice from 3
    /// to 0, so that the next start doesn't try Facebook again, and it must not bother the player
    /// with a message.
    /// </summary>
    [Fact]
    public void A_Facebook_account_of_another_player_is_ignored()
    {
        const int noChoice = 0, facebookChoice = 3;
        using var server = StartWithNeo("Phone");
        Preferences.Set(LoginUI.AutoLogin, facebookChoice);
        // Facebook's error for a device on which another user is signed in.
        Facebook.AuthCallback(new FacebookResult("refused", RawResult: "{error 304}"));
        Assert.Equal(noChoice, Preferences.GetInt(LoginUI.AutoLogin));
        Assert.False(Screens.IsOpen<TextUI>());
    }

    /// <summary>
    /// One session serves all the steps, and their order matters: LinkAndUnlinkFacebook ends with
    /// Facebook unlinked, which LinkFacebookOnFriendsPage expects at its start.
    /// </summary>
    [Fact]
    public void In_the_lobby_Facebook_is_linked_friends_are_listed_and_pages_and_ads_work()
    {
        using var server = StartWithNeo("Phone");
        Press(nameof(LoginUI.GoogleLoginButton));
        ContinueToLobby();
        LinkAndUnlinkFacebook();
        LinkFacebookOnFriendsPage();
        ReceiveFriendList();
        ReadWebPages();
        WatchAds(server.Accounts.FindNick("Neo")!);
    }

    [Fact]
    public void Without_the_app_services_nothing_is_ready_and_the_link_is_empty()
    {
        // Takes the place of the phone's Java side and records what is shared, so that the end of
        // the test can read it.
        var device = new Device();
        JavaPlugin.instance.JavaClassInstance = device;
        Set(AppServices, NoAnswer);
        FirebaseScript.Instance.DynamicLinksShare();
        FirebaseScript.Instance.RemoteConfig();
        // An answer would have this second to arrive; only then does its absence mean anything.
        Host.Run(1);
        Assert.False(FirebaseScript.Instance.CF);
        Assert.Null(FirebaseScript.Instance.DynamicLink);

        Set(AppServices, "");
        FirebaseScript.Instance.DynamicLinksShare();
        // The link arrives some frames after the request, so sharing has to wait for it.
        PlayUntil(() => FirebaseScript.Instance.DynamicLink is not null);
        AndroidShare.instance.SetDymaicLink();
        AndroidShare.instance.Share();
        var invitation = TLanguageManager.GetText(InvitationText);
        Assert.Equal(("Share Via", invitation, Settings.Get("StorePage")), device.Shared);
    }

    [Fact]
    public void The_publisher_plugin_shows_its_answers_and_whether_the_camera_faces_its_box()
    {
        Set("Platform", "Phone");
        var plugin = SceneObject.Create("Plugin").Add<paxidSDKPlugin>();
        plugin.ShowText = new SceneObject("Label", new UiRect()).Add<Text>();
        LocalIdentity.Current.AccountName = "neo";
        PaxidPlugin.instance.CallToast();
        PaxidPlugin.instance.CallLogin();
        // The text is a fixed beginning, spelled like this, followed by the account's name.
        PlayUntil(() => plugin.ShowText.Value == "loginSuccedneo");

        plugin.mainCamera = SceneObject.Create("Camera").Transform;
        // The angles in degrees between the camera's view and the plugin's object.
        foreach (var (yaw, expected) in new[] { (10, "InTarget"), (30, "OutTarget") })
        {
            // Turning the object by 10 degrees must keep it in view and 30 must not, so the limit
            // lies somewhere between. A single frame has to be enough to update the text.
            plugin.Transform.Euler = new(0, yaw, 0);
            Host.Step();
            Assert.Equal(expected, plugin.ShowText.Value);
        }
    }

    /// <summary>
    /// Init has to leave a configuration with exactly these two scopes in this order, and SignOut
    /// has to remove both the configuration and the user.
    /// </summary>
    [Fact]
    public void Google_signs_in_silently_or_on_demand_and_clears_its_configuration_at_the_end()
    {
        using var server = StartWithNeo("Phone");
        var identity = LocalIdentity.Current;
        identity.AccountName = "neo";
        GoogleAccount.Init();
        Assert.Equal(["email", "profile"], identity.Configuration!.AdditionalScopes);

        GPGSscript.Instance.GoogleLoginToggle(true);
        PlayUntil(() => GPGSscript.Instance.GPGSLogin);
        Assert.Equal("neo" + Settings.Get("MailDomain"), User.User_email);

        GoogleAccount.SignOut();
        Assert.Null(identity.Configuration);
        Assert.Null(identity.CurrentUser);
    }

    [Fact]
    public void The_test_sign_in_asks_for_the_account_without_a_click()
    {
        using var server = StartWithNeo("Phone");
        Login.id.Text = "neo";
        // This connects again, and asks for the account three seconds later.
        Login.StartRoutine(Login.test_Init());
        // After two of the three seconds, nothing may have been asked yet. The nickname then shows
        // that the account was found from the typed name without a click.
        Host.Run(2);
        Assert.False(User.plaform_login_ack);
        PlayUntil(() => User.nick == "Neo");
    }

    [Fact]
    public void The_log_panel_shows_its_newest_line_and_can_be_hidden()
    {
        using var server = StartWithNeo("Phone");
        var panel = SocialLoginManager.Instance;
        panel.Toggle.Owner.Parent!.SetActive(true);
        const int lineCount = 40, bottom = 0;
        for (var i = 0; i < lineCount; i++)
        {
            panel.WriteLog($"line {i}", Color.White);
            Host.Step();
        }

        Host.Run(0.3);
        Assert.Equal($"line {lineCount - 1}", panel.content.GetAllBelow<Text>().Last().Value);
        Assert.Equal(bottom, panel.scrollBar.View!.VerticalPosition);
        // The test does both halves of a click itself: it changes the switch and then raises the
        // event to which the panel reacts.
        panel.Toggle.IsOn = false;
        panel.Toggle.Clicked.Raise();
        Assert.False(panel.scrollview.Active);
    }

    /// <summary>
    /// Later numbers are ignored, so "12.1.3" gives 12.1. A single number such as "10" is enough,
    /// and without a version the answer is -1.
    /// </summary>
    [Theory]
    [InlineData("12.1.3", 12.1f)]
    [InlineData("10", 10)]
    [InlineData(null, -1)]
    public void A_system_s_version_is_its_first_two_numbers(string? version, float number) =>
        Assert.Equal(number, JavaPlugin.instance.OsNumberBack(version));

    /// <summary>The options link a Facebook account to the player, who stays signed in with Google.</summary>
    void LinkAndUnlinkFacebook()
    {
        // Kept for comparison at the end: neither linking nor unlinking may replace the identity
        // with which the player has signed in. Meanwhile the two Facebook buttons take turns, and
        // just one of them is active at a time.
        var id = User.platform_id;
        var user = LocalIdentity.Current.CurrentUser;
        var options = Screens.GetUI<Lobby_OptionUI>(true)!;
        options.Owner.SetActive(true);
        options.facebookSignIn.Clicked.Raise();
        PlayUntil(() => options.Bfacebook.Owner.Active && Facebook.aToken is not null);
        Assert.False(options.facebookSignIn.Owner.Active);
        options.Bfacebook.Clicked.Raise();
        PlayUntil(() => options.facebookSignIn.Owner.Active && !options.Bfacebook.Owner.Active);
        Assert.Equal((id, PlatformType.Google), (User.platform_id, User.platform_type));
        Assert.Equal(user, LocalIdentity.Current.CurrentUser);
        Assert.False(FacebookScript.IsLoggedIn);
        options.Owner.SetActive(false);
    }

    void LinkFacebookOnFriendsPage()
    {
        var bar = Screens.GetUI<LobbyTopUI>(false)!;
        bar.OnClick_Friend();
        PlayUntilOpen<LobbyFriendsUI>();
        var page = Screens.GetOpen<LobbyFriendsUI>()!;
        Assert.True(page.facebookSignIn.Owner.Active);
        Assert.False(page.Bfacebook.Owner.Active);
        // Without an old token, the wait below can only end with one that this click has brought.
        Facebook.aToken = null;
        page.facebookSignIn.Clicked.Raise();
        PlayUntil(() => page.Bfacebook.Owner.Active && Facebook.aToken is not null);
        Assert.False(page.facebookSignIn.Owner.Active);
        // On this page it is only a mark, which can't be clicked. CanTouchFacebook means that the sign-in is over.
        Assert.False(page.Bfacebook.Interactable);
        Assert.True(page.CanTouchFacebook);
        Assert.Equal(PlatformType.Google, User.platform_type);
        Facebook.FacebookLoginToggle(false);
        bar.OnClick_Back();
        PlayUntil(() => !page.Owner.IsShown);
    }

    /// <summary>Two friends are found, but only one of them has a picture that can be loaded.</summary>
    void ReceiveFriendList()
    {
        // The pictures' addresses are resolved against the notice page, so "page.css" means the
        // file next to it, which exists, and "missing.png" one that doesn't.
        var pages = new Uri(Web.Page("NoticePage"));
        string Friend(string id, string picture) => $$"""
            { "id": "{{id}}", "name": "N{{id}}", "picture": { "data": { "url": "{{new Uri(pages, picture)}}" } } }
            """;

        // The callback is called without the click that would normally come first, so the busy
        // popup is opened by hand. It has to be closed once both friends are dealt with.
        Screens.Wait();
        // Any file that exists will do as a picture.
        var friends = $"{Friend("1", "page.css")}, {Friend("2", "missing.png")}";
        Facebook.FriendListCallBack(new FacebookResult(RawResult: $$"""{ "data": [{{friends}}] }"""));
        // A late answer from the lobby server can close the busy popup before the pictures have arrived.
        PlayUntil(() => Facebook.FBapiCnt == 2 && Facebook.FBlist.Count > 0 && !Screens.IsWaiting);
        // Both friends are counted, but only the one with a picture gets into the list: id 1
        // becomes the name "N1".
        Assert.Equal("N1", Assert.Single(Facebook.FBlist).Value.name);
        Assert.Equal(2, Facebook.FBapiCnt);
    }

    /// <summary>The player reads the news, follows a link and goes back, and hides the news for a day.</summary>
    void ReadWebPages()
    {
        var web = WebViewManager.Instance;
        Screens.GetUI<LobbyTopUI>(false)!.OnClick_Notices();
        var page = web.m_webViewObject!;
        PlayUntil(() => page.title.Value == "Notices");
        // The pattern allows no angle brackets, so it also shows that no HTML tags are left in the
        // visible text.
        Assert.Matches("^Welcome[^<>]*mailbox.$", page.body.Value);
        // Inactive children are skipped; the last active one is the link to the privacy policy.
        page.links.Children.Last(c => c.Owner.Active).Owner.Get<Button>()!.Clicked.Raise();
        PlayUntil(() => page.title.Value == "Privacy policy");
        web.BackWebVies();
        PlayUntil(() => page.title.Value == "Notices");
        // After one link and one step back, the first page is reached again and there is nothing
        // further to go back to.
        Assert.False(web.checkCanGoBack());

        // The player ticks the box that hides the notices until the next day.
        var frame = web.controller!;
        frame.Onclick_Check();
        frame.cancle_btn();
        Assert.False(frame.CheckOpen() || frame.Owner.IsShown);
        // A clock one day ahead makes the choice expire. It stays the source of dates for the
        // steps that follow in the same test.
        var clock = ManualClock.Running();
        clock.Added = TimeSpan.FromDays(1);
        Dates.Source = clock;
        Assert.True(frame.CheckOpen());
    }

    /// <summary>The player closes the first ad too early, and watches the second one to its end.</summary>
    void WatchAds(Account account)
    {
        var ads = SceneObject.FindOne<AdMobManager>()!;
        // The first ad is left after 3 of its 5 seconds and the second after 6. The balance must
        // therefore grow by exactly one reward; if both had paid, it would grow by two.
        var before = account.Sp;
        var keyboard = new ScriptedInput();
        // An ad takes five seconds. The first one is closed too early and earns nothing.
        foreach (var seconds in (int[])[3, 6])
        {
            PlayUntil(() => ads.state.Value == "Ad Loaded");
            ads.OnBtnViewAdClicked();
            Host.Run(seconds);
            // Pressing and releasing happen in separate frames, so that the game sees the key go
            // down and come up again.
            keyboard.Press(Key.Escape);
            Host.Step();
            keyboard.Release(Key.Escape);
            Host.Step();
            Assert.Null(SceneObject.FindOne<AdPoster>());
            Assert.False(Screens.IsOpen<TextUI>());
        }

        // The reward is credited to the server's account and reaches the client later, so the test
        // waits for the client's balance and then compares both.
        PlayUntil(() => User.salary != before);
        var expectedSp = before + AdArea.SpPerAd;
        Assert.Equal((expectedSp, expectedSp), (account.Sp, User.salary));
        Assert.False(ads.adBG.Active);
    }

    /// <summary>Starts a server with the account Neo, who has finished the tutorial, and opens the title.</summary>
    LocalServer StartWithNeo(string platform)
    {
        Set("Platform", platform);
        var server = StartServer();
        // The account is "neo" with the mail domain, to which the typed name "Neo" leads. The
        // tutorial is marked as finished because ContinueToLobby expects to arrive in the lobby
        // directly. The caller has to dispose of the server.
        OnServer(server, () =>
        {
            var account = server.Accounts.FindOrCreate("neo" + Settings.Get("MailDomain"));
            account.TutorialStage = (int)Tutorial_Type.End_AllTutorial;
            server.Accounts.Rename(account, "Neo");
        });
        Scenes.LoadNow("Title");
        PlayUntilOpen<LoginUI>();
        return server;
    }

    /// <summary>Restarts the game. Only the player's files remain.</summary>
    void RestartGame()
    {
        // The old host has to go first; then the data folder is set, so that the new game finds
        // the stored preferences and tokens when it prepares itself. The server keeps running and
        // still knows the account.
        Engine.Host.Reset();
        App.DataFolder = Data;
        _ = new HeadlessHost();
        ClientSetup.Prepare();
        Scenes.LoadNow("Title");
        PlayUntilOpen<LoginUI>();
    }

    /// <summary>Types an account name and clicks the sign-in button that calls this method.</summary>
    static void Press(string buttonMethod, string name = "Neo")
    {
        // Setting the text from code isn't typing, so the screen is told of the change explicitly.
        Login.id.Text = name;
        Login.OnNameChanged();
        // Exactly one usable button may call the method. If it is hidden, disabled or there twice,
        // Single throws and the test fails here.
        Login.Owner
            .GetAllBelow<Button>()
            .Single(b => b.CanUse && b.Clicked.Calls.Any(c => c.Method == buttonMethod)).Clicked.Raise();
    }

    /// <summary>Google's bridge signs in by itself; with the others, the start button does it.</summary>
    void ContinueToLobby()
    {
        // Either the start button appears or the server has already answered. In the second case
        // the click is left out, as it would ask for the account again.
        PlayUntil(() => Login.platform_login_start_button.Active || User.plaform_login_ack);
        if (!User.plaform_login_ack)
            Login.OnClick_PlatformInfo_Req();

        PlayUntilOpen<Lobby_MainUI>();
        // The open lobby isn't enough: the id stays 0 until the player's data has arrived, and
        // later steps need it.
        PlayUntil(() => !Screens.IsWaiting && User.id != 0);
    }
}
