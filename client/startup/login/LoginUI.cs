using System.Collections;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Ironveil.Client;

/// <summary>
/// The sign-in screen. On a desktop the player types a name and presses START. On a phone they choose an account
/// service and then touch the start button; the next time, they are signed in automatically.
/// </summary>
public sealed partial class LoginUI : UIBase
{
    /// <summary>Preference: the last chosen service, an <see cref="AccountService"/>.</summary>
    internal const string AutoLogin = "AutoLogin";

    /// <summary>Preference: "FALSE" until the player has accepted the terms.</summary>
    internal const string ServiceCheck = "ServiceCheck";

    /// <summary>Preference: the last entered name.</summary>
    const string LastName = "LastName";

    const string NotAccepted = "FALSE";

    const float FadeSeconds = 0.95f;

    /// <summary>The account services, with the values stored in <see cref="AutoLogin"/>.</summary>
    enum AccountService
    {
        None = 0,
        Apple = 1,
        Google = 2,
        Facebook = 3,

        // The publisher's own account, into which players sign in directly or with another service.
        PaxIdByGoogle = 5,
        PaxIdByFacebook = 6,
        PaxId = 7,
    }

    /// <summary>The account name. Local accounts use it with every service.</summary>
    public InputField id = null!;
    public SceneObject platform_login_start_button = null!;
    public SceneObject apple_login_button = null!;
    public SceneObject google_login_button = null!;
    public SceneObject facebook_login_button = null!;

    /// <summary>The three buttons for the publisher's account.</summary>
    public SceneObject publisherButtons = null!;
    [Optional] public SceneObject? LoginOptionUI;
    public Text version_code = null!;

    /// <summary>The blinking label of the start button.</summary>
    public UiRect startLabel = null!;

    /// <summary>The account number from the session server.</summary>
    [NotStored] public int platform_usn;

    /// <summary>
    /// Whether the back key is ignored. On a phone, it is until <see cref="FacebookScript"/> calls
    /// <see cref="GoogleFaceButtoON"/> after a failure.
    /// </summary>
    [NotStored] public bool isOpenPAXID;

    Routine? blinking;
    Routine? loginCheck;

    static bool IsDesktop => Util.IsPC;

    static AccountService Chosen
    {
        get => (AccountService)Preferences.GetInt(AutoLogin);
        set => Preferences.Set(AutoLogin, (int)value);
    }

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        id.Text = Preferences.GetText(LastName);
        if (IsDesktop)
            Chosen = AccountService.None;

        LoginButtonInit();
        isOpenPAXID = true;
        JavaPlugin.instance.CountryType = eCountyType.None;
        GetCountryCode();
        version_code.Value = "V." + App.Build;
        JavaPlugin.instance.DeviceModel = JavaPlugin.instance.GetModelName();
        UIManager.instance.CloseUI(eUItype.LoadingUI);
        StartRoutine(CheckService());
        TitleMusic.Start();
        if (!IsDesktop)
            return;

        GoogleFaceButtoON();
        BeginTyping();
    }

    /// <summary>Focuses the name field, so that the player can type or press Enter without using the mouse.</summary>
    public void BeginTyping()
    {
        if (IsDesktop && !UIManager.instance.IsOpen<TeamsOfServiceUI>())
            id.Suggest(id.Text);
    }

    /// <summary>Arranges the buttons for the last chosen service, and signs in automatically if possible.</summary>
    public void LoginButtonInit()
    {
        LoginOptionUI.OrNull()?.SetActive(false);
        ActivePlatformLoginButton(false);
        switch (Chosen)
        {
            case AccountService.None or AccountService.PaxId:
                CheckedLoggedState();
                return;
            case AccountService.Apple:
                IOSLoginButton();
                break;
            case AccountService.Google:
                GoogleLoginButton();
                break;
            case AccountService.Facebook:
                FacebookLoginButton();
                break;
            case AccountService.PaxIdByGoogle:
                Paxid_GoogleLoginButton();
                break;
            case AccountService.PaxIdByFacebook:
                Paxid__FacebookLoginButton();
                break;
        }

        WatchLogin();
    }

    void CheckedLoggedState()
    {
        ShowButtons();
        if (!Preferences.Has(AutoLogin))
            Chosen = AccountService.None;

        WatchLogin();
    }

    /// <summary>Lets the player choose a service, and enables the back key.</summary>
    public void GoogleFaceButtoON()
    {
        if (platform_login_start_button.Active)
            return;

        UIManager.instance.StopWaiting();
        ShowButtons();
        isOpenPAXID = false;
    }

    /// <summary>
    /// Shows the buttons of the device's services. A desktop only has Google's button, with the caption START.
    /// </summary>
    void ShowButtons()
    {
        apple_login_button.SetActive(App.Platform == PlatformKind.IPhone);
        google_login_button.SetActive(App.Platform != PlatformKind.IPhone);
        facebook_login_button.SetActive(!IsDesktop);
        publisherButtons.SetActive(!IsDesktop);
        if (!IsDesktop)
        {
            // The caption is a name, which is the same in every language.
            var caption = google_login_button.GetBelow<TextLanguage>(includeHidden: true)!;
            caption.value = 0;
            caption.Get<Text>()!.Value = "Google";
        }

        OnNameChanged();
    }

    public void OnNameChanged()
    {
        // Local accounts need this name. Only tests replace them; real services would ask for a name themselves.
        var canStart = id.Text.Trim().Length > 0 || LocalIdentity.Current is not LocalIdentity;
        SceneObject[] services = [apple_login_button, google_login_button, facebook_login_button, publisherButtons];
        foreach (var button in services.SelectMany(service => service.GetAllBelow<Button>(includeHidden: true)))
            button.Interactable = canStart;
    }

    /// <summary>Called when Enter is pressed in the name field.</summary>
    public void OnNameEntered()
    {
        if (IsDesktop && google_login_button is { Active: true } && id.Text.Trim().Length > 0)
            GoogleLoginButton();
        else
            id.Activate();
    }

    public void IOSLoginButton()
    {
        Choose(AccountService.Apple, "Wait for IOS Login");
        IOSScript.Instance.Begin();
    }

    public void GoogleLoginButton()
    {
        Choose(AccountService.Google, "Wait for Google Login");
        SignInWithGoogle();
    }

    public void FacebookLoginButton()
    {
        Choose(AccountService.Facebook, "Wait for Facebook Login");
        StartRoutine(CheckFirebase());
    }

    public void Paxid_GoogleLoginButton()
    {
        Choose(AccountService.PaxIdByGoogle, "");
        SignInWithGoogle();
    }

    public void Paxid__FacebookLoginButton()
    {
        Choose(AccountService.PaxIdByFacebook, "");
        StartRoutine(CheckFirebase());
    }

    /// <summary>
    /// This service has no sign-in step, so <see cref="LoginCheckLoop"/> shows the start button at once.
    /// </summary>
    public void Paxid_Login()
    {
        isOpenPAXID = true;
        Choose(AccountService.PaxId, "");
    }

    void Choose(AccountService service, string message)
    {
        SignedIn.Forget();
        LocalIdentity.Current.AccountName = id.Text;
        Preferences.Set(LastName, id.Text.Trim());
        ButtonAllHide(message);
        Chosen = service;
    }

    static void SignInWithGoogle()
    {
        GPGSscript.Instance.GPGSinit();
        GPGSscript.Instance.AutoLogin();
    }

    static IEnumerator CheckFirebase()
    {
        yield return FirebaseScript.Instance.WaitUntilReady();
        FacebookScript.Instance.FacebookInitialize();
        FacebookScript.Instance.FacebookAutoLogin();
    }

    void ButtonAllHide(string message)
    {
        HideButtons();
        UIManager.instance.OpenLoadingUI(LoadingType.Login, message);
    }

    void HideButtons()
    {
        apple_login_button.SetActive(false);
        google_login_button.SetActive(false);
        facebook_login_button.SetActive(false);
        publisherButtons.SetActive(false);
    }

    /// <summary>Whether the chosen service has not signed in yet.</summary>
    public bool LoginCheck() => Chosen switch
    {
        AccountService.None => true,
        AccountService.Apple => !IOSScript.Instance.IOSLogin,
        AccountService.Google or AccountService.PaxIdByGoogle => !GPGSscript.Instance.GPGSLogin,
        AccountService.Facebook or AccountService.PaxIdByFacebook => !FacebookScript.Instance.FBLogin,
        _ => false,
    };

    void WatchLogin()
    {
        loginCheck?.Stop();
        // On a desktop, the player has nothing else to do after pressing START.
        if (!IsDesktop)
            loginCheck = StartRoutine(LoginCheckLoop());
    }

    /// <summary>
    /// Shows the start button on phones once the chosen service has signed in. The button requests the account from
    /// the session server. After signing in with Google, this happens without touching it.
    /// </summary>
    IEnumerator LoginCheckLoop()
    {
        while (LoginCheck())
            yield return Wait.Seconds(0.1);

        ActivePlatformLoginButton(true);
        yield return Wait.Until(() => UserInfo.instance.myStats.lobbyuserData.plaform_login_ack);

        // The session server has found the account, and the login continues by itself.
        platform_login_start_button.SetActive(false);
    }

    /// <summary>Shows the start button instead of the sign-in buttons, or hides all of them.</summary>
    public void ActivePlatformLoginButton(bool check)
    {
        HideButtons();
        UIManager.instance.StopWaiting();
        platform_login_start_button.SetActive(check);
        blinking?.Stop();
        if (check)
            blinking = StartRoutine(FadeTextToZero());
    }

    /// <summary>Fades the label of the start button out and in.</summary>
    IEnumerator FadeTextToZero()
    {
        const float faintest = 0.1f;
        for (startLabel.Opacity = 1; startLabel.Opacity > faintest; startLabel.Opacity -= Clock.Delta / FadeSeconds)
            yield return null;

        blinking = StartRoutine(FadeTextToFullAlpha());
    }

    IEnumerator FadeTextToFullAlpha()
    {
        for (startLabel.Opacity = 0; startLabel.Opacity < 1; startLabel.Opacity += Clock.Delta / FadeSeconds)
            yield return null;

        blinking = StartRoutine(FadeTextToZero());
    }

    /// <summary>Shows the terms to players who haven't accepted them yet.</summary>
    static IEnumerator CheckService()
    {
        UIManager.instance.GetUI(eUItype.TeamsOfServiceUI, true);
        if (!Preferences.Has(ServiceCheck))
            Preferences.Set(ServiceCheck, NotAccepted);

        if (Preferences.GetText(ServiceCheck).Contains(NotAccepted, StringComparison.Ordinal))
            UIManager.instance.Open<TeamsOfServiceUI>();

        yield return null;
    }

    public static void GetCountryCode()
    {
        var device = JavaPlugin.instance;
        var sources = new[] { device.GetCountryCode, device.getCountryUsingcontext, device.GetNumberCountry };
        var country = sources.Select(ask => ask()).FirstOrDefault(c => !string.IsNullOrEmpty(c) && c != "null");
        device.CountryType = country?.ToUpperInvariant() switch
        {
            "PH" => eCountyType.Philippines,
            "TH" => eCountyType.Thailand,
            "ID" => eCountyType.Indonesia,
            "MY" => eCountyType.Malaysia,
            "SG" => eCountyType.Singapore,
            "VN" => eCountyType.Vietnam,
            _ => eCountyType.None,
        };
    }

    /// <summary>Whether a text has the format of an e-mail address.</summary>
    [Unused]
    public static bool IsValidEmail(string? email)
    {
        if (email?.Contains('@') != true)
            return false;

        try
        {
            var domainStart = email.IndexOf('@') + 1;
            var address = email[..domainStart] + new IdnMapping().GetAscii(email[domainStart..]);
            return Regex.IsMatch(address, @"^[^@\s]+@[^@\s]+\.[^@\s]+$", RegexOptions.IgnoreCase,
                TimeSpan.FromMilliseconds(250));
        }
        catch (Exception e) when (e is ArgumentException or RegexMatchTimeoutException)
        {
            return false;
        }
    }

    public void Onclick_Quit() => Core.instance.QuitGame();

    protected override void EveryFrame()
    {
        if (!isOpenPAXID && Input.WasPressed(Key.Escape) && !UIManager.instance.IsWaiting)
            GoBack();
    }

    /// <summary>Closes the open popup. Without a popup, asks whether to quit.</summary>
    void GoBack()
    {
        BackSoundPlay();
        var screens = UIManager.instance;
        if (screens.TopPopup() is { } popup)
        {
            popup.OnClose();
            return;
        }

        screens.OpenTextUI(Texts.QuitTitle, Texts.QuitQuestion, GetLanguageText(Texts.Yes, isCapital: true),
            GetLanguageText(Texts.No, isCapital: true), Quit);
    }

    /// <summary>The back key plays the sound of a button.</summary>
    static void BackSoundPlay() => ButtonAnimation.PlayButtonSound();

    public void Quit(bool isOk)
    {
        if (isOk)
            App.Quit();
    }
}
