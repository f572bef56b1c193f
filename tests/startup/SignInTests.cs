/*
 * Plays the title scene up to the point where a player is signed in, turned away or asked
 * something. Most tests start a local server, then change settings, preferences or
 * LocalIdentity.Current, and only then load the scene, so that the game starts with these values.
 * The nested account service replaces the default one where a test needs a certain user or a
 * failing proof. The test of the country needs no scene and calls its method directly.
 */
namespace Ironveil.Tests;

/// <summary>The sign-in screen: account services, terms of service, suspended players, the country.</summary>
public class SignInTests : StartupFixture
{
    /// <summary>The preference with the account service that signs in automatically.</summary>
    const string AutoLogin = "AutoLogin";

    static LoginUI Login => Screens.GetUI<LoginUI>(false)!;

    /// <summary>The service can also sign the player in without being able to prove it.</summary>
    [Theory]
    [InlineData("Canceled")]
    [InlineData("NetworkError")]
    [InlineData("Success", false)]
    public void A_failed_sign_in_enables_the_buttons_again(string outcome, bool isProven = true)
    {
        using var server = StartServer();
        Set("SignIn", outcome);
        // SignIn of this service succeeds, but the proof that follows is a failed task. The game
        // has to treat that like a refused sign-in.
        if (!isProven)
            LocalIdentity.Current =
                new Accounts { Proof = Task.FromException(new SignInException(GoogleSignInStatusCode.Error)) };

        Scenes.LoadNow("Title");
        SignIn("Neo");
        Assert.False(Login.google_login_button.Active);
        PlayUntilOpen<TextUI>();
        const int signInFailed = 3435;
        Assert.StartsWith("Google " + TLanguageManager.GetText(signInFailed), Message.text.Value);
        Assert.True(Login.google_login_button.Active);
        Assert.False(Screens.IsOpen<Popup_LoadingUI>());
        // The fallback of -1 shows that the game has really stored 0, and that the preference
        // isn't just missing.
        Assert.Equal(0, Preferences.GetInt(AutoLogin, -1));
        // Only the failed proof is logged as an error. The other outcomes end before that step.
        ExpectError("SignInWithCredentialAsync", times: isProven ? 0 : 1);

        Set("SignIn", "Success");
        // The second attempt uses the same screen without loading the scene again, so it only
        // works if the failure has left nothing locked.
        LocalIdentity.Current = new LocalIdentity();
        Message.Onclick_OK();
        SignIn("Neo");
        PlayUntilOpen<Popup_Create_Nickname>();
    }

    [Fact]
    public void A_phone_signs_in_automatically_the_next_time_and_waits_for_the_start_button()
    {
        using var server = StartServer();
        const int google = 2;
        Set("Platform", "Phone");
        Preferences.Set(AutoLogin, google);
        LocalIdentity.Current = new Accounts();
        Scenes.LoadNow("Title");
        PlayUntilOpen<LoginUI>();
        Assert.False(Login.google_login_button.Active);
        // Nobody has pressed a sign-in button up to here. The nickname popup comes only after the
        // start button.
        PlayUntil(() => Login.platform_login_start_button.Active);
        Login.OnClick_PlatformInfo_Req();
        PlayUntilOpen<Popup_Create_Nickname>();
    }

    [Fact]
    public void A_phone_shows_the_account_services()
    {
        using var server = StartServer();
        Set("Platform", "Phone");
        Scenes.LoadNow("Title");
        PlayUntilOpen<LoginUI>();
        Host.Run(1);
        var buttons = new[] { Login.google_login_button, Login.facebook_login_button };
        Assert.Equal(["Google", "Facebook"], buttons.Select(b => b.GetBelow<Text>()!.Value));
    }

    [Fact]
    public void Players_without_an_e_mail_do_not_share_an_account()
    {
        using var server = StartServer();
        // Without an address, the user's id has to identify the account. If the empty text were
        // used, all such players would get the same one.
        LocalIdentity.Current = new Accounts { User = new IdentityUser("user-7", "", "token") };
        Scenes.LoadNow("Title");
        SignIn("Neo");
        PlayUntil(() => User.plaform_login_ack);
        Assert.Equal("user-7", User.platform_id);
        // Runs on the server's loop, so that the accounts aren't read while the server changes
        // them.
        OnServer(server, () => Assert.Contains(server.Accounts.All, a => a.Id == "user-7"));
    }

    [Fact]
    public void A_suspended_player_is_told_and_not_signed_in_again()
    {
        using var server = StartServer();
        // The account exists and is barred before the player arrives. Its id must be the one that
        // the game sends for "neo", which is the name with the mail domain.
        OnServer(server, () => server.Accounts.FindOrCreate("neo" + Settings.Get("MailDomain")).IsBarred = true);
        Scenes.LoadNow("Title");
        SignIn("neo");
        PlayUntilOpen<Popup_BanNoticeUI>();
        Assert.False(Screens.IsOpen<Popup_LoadingUI>());
        // Gives the game time to show a further message, which must not come after the notice.
        Host.Run(5);
        Assert.False(Screens.IsOpen<TextUI>());
        Screens.GetUI<Popup_BanNoticeUI>(false)!.GameEnd_Btn();
        Assert.True(App.IsQuitting);
    }

    [Fact]
    public void A_player_who_has_not_accepted_the_terms_is_asked_and_may_decline()
    {
        using var server = StartServer();
        // The fixture has stored the consent for all tests, so it has to be removed before the
        // scene loads.
        Preferences.Delete(LoginUI.ServiceCheck);
        Scenes.LoadNow("Title");
        PlayUntilOpen<TeamsOfServiceUI>();
        var terms = Screens.GetUI<TeamsOfServiceUI>(false)!;
        terms.OnClickBtn_TERM_OF_SERVICE_OPEN();
        Assert.EndsWith("Terms+of+service.html", Host.OpenedAddresses[0]);
        terms.OnClickBtn_CONSENT();
        Assert.Equal("TRUE", Preferences.GetText(LoginUI.ServiceCheck));
        Assert.False(Screens.IsOpen<TeamsOfServiceUI>());
        // The screen is already closed, but the variable still refers to it, so the same test can
        // also decline.
        terms.OnClickBtn_REFUSAL();
        Assert.True(App.IsQuitting);
    }

    /// <summary>
    /// Case doesn't matter, and null, an empty text and the word "null" all pass the question on to
    /// the next source. "DE" is an answer, though not a supported one, so it gives None and "TH" is
    /// no longer considered.
    /// </summary>
    [Theory]
    [InlineData("th", null, null, eCountyType.Thailand)]
    [InlineData("null", "", "PH", eCountyType.Philippines)]
    [InlineData("null", "null", "null", eCountyType.None)]
    [InlineData(null, null, null, eCountyType.None)]
    [InlineData("DE", "TH", "TH", eCountyType.None)]
    public void The_first_source_that_knows_the_country_counts(string? first, string? second,
        string? third, eCountyType expected)
    {
        JavaPlugin.instance.JavaClassInstance = new Device
        {
            Country = first,
            CountryOfContext = second,
            CountryOfNumber = third,
        };
        LoginUI.GetCountryCode();
        Assert.Equal(expected, JavaPlugin.instance.CountryType);
    }

    /// <summary>An account service that signs the player in without asking.</summary>
    sealed class Accounts : IIdentityService
    {
        /// <summary>
        /// In this class, the name hides the fixture's User, which is the game's own data.
        /// </summary>
        public IdentityUser User = new("user", "user@mail.example", "token");
        public Task Proof = Task.CompletedTask;

        public string AccountName { get; set; } = "";

        public GoogleSignInConfiguration? Configuration { get; set; }

        /// <summary>
        /// The user is there even before SignIn and after SignOut, which does nothing.
        /// </summary>
        public IdentityUser? CurrentUser => User;

        public Task<IdentityUser> SignIn() => Task.FromResult(User);

        public Task SignInWithCredential(string idToken) => Proof;

        public Task SignInWithCredential(ProviderCredential credential) => Proof;

        public void UpdateUserProfile(string displayName) => User = User with { DisplayName = displayName };

        public void SignOut()
        {
        }
    }
}
