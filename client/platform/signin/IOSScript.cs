using System.Collections;
using System.Security.Cryptography;
using System.Text;

namespace Ironveil.Client;

/// <summary>
/// Signs in with an Apple account and proves it to the identity service. Apple receives the hash of a random nonce,
/// and the identity service the nonce itself, so that a token is only valid for one sign-in. The game calls
/// <see cref="Begin"/>. The class has other ways to sign in that it doesn't use.
/// </summary>
public sealed class IOSScript : MonoSingleTon<IOSScript>
{
    public const string AppleUserIdKey = "AppleUserIdKey";

    // This client stores nothing under these two keys.
    [Unused] public const string AuthCodeKey = "Apple_AuthCode";
    public const string IdTokenKey = "Apple_IdToken";

    const string StoredToken = "iOS_IdToken", StoredCode = "iOS_AuthCode";
    const string StoredName = "iOS_FullName", StoredUser = "iOS_userID", StoredMail = "iOS_UserEmail";
    const string Provider = "apple.com";
    const LoginOptions NameAndMail = LoginOptions.IncludeEmail | LoginOptions.IncludeFullName;

    IAppleService? _appleAuthManager;

    /// <summary>Whether the player has signed in with Apple.</summary>
    public bool IOSLogin
    {
        get => SignedIn.Service == PlatformType.Apple;
        set => SignedIn.Set(PlatformType.Apple, value);
    }

    [NotStored] public string User_email = "";

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static IIdentityService Identity => LocalIdentity.Current;

    /// <summary>
    /// Whether Apple (1) is still the last chosen service. False if the player has chosen another one during this
    /// sign-in.
    /// </summary>
    static bool SignsInAutomatically => Preferences.GetInt(LoginUI.AutoLogin) == 1;

    public void AppleInit()
    {
        if (LocalApple.Current.IsCurrentPlatformSupported)
            _appleAuthManager = LocalApple.Current;
    }

    protected override void WhenCreated() => AppleInit();

    protected override void EveryFrame() => _appleAuthManager?.Update();

    /// <summary>Signs in without asking a player who has signed in here before and is still known to Apple.</summary>
    public void Begin()
    {
        if (_appleAuthManager is null)
            SignInFailure.ChooseAgain();
        else if (Preferences.GetText(AppleUserIdKey) is { Length: > 0 } known)
            CheckCredentialStatusForUserId(known);
        else
            OnClick_Apple_Login();
    }

    public void OnClick_Apple_Login() => StartRoutine(SignInWithApple());

    public IEnumerator SignInWithApple()
    {
        yield return FirebaseScript.Instance.WaitUntilReady();
        var rawNonce = Guid.NewGuid().ToString();
        _appleAuthManager?.LoginWithAppleId(NameAndMail, GenerateNonce(rawNonce),
            credential => StartRoutine(Firebase_Connect(credential, rawNonce)), error =>
        {
            LogFailure(2, error);
            Fail();
        });
    }

    /// <summary>
    /// Tries with and without asking the player at the same time. The identity service must already know the player.
    /// </summary>
    [Unused]
    public IEnumerator LoginProcess()
    {
        yield return WaitForServices();
        var nonce = GenerateNonce(Guid.NewGuid().ToString());
        _appleAuthManager?.QuickLogin(nonce, _ => TakeCurrentUser(), error => Refused(1, error));
        if (!IOSLogin)
            _appleAuthManager?.LoginWithAppleId(NameAndMail, nonce, _ => TakeCurrentUser(), error => Refused(2, error));

        static void Refused(int request, AuthorizationErrorCode error)
        {
            LogFailure(request, error);
            if (error == AuthorizationErrorCode.Canceled)
                SignInFailure.ChooseAgain();
        }
    }

    /// <summary>Signs in only if Apple doesn't have to ask the player. Otherwise nothing happens.</summary>
    [Unused]
    public IEnumerator AttemptQuickLogin()
    {
        yield return WaitForServices();
        var rawNonce = Guid.NewGuid().ToString();
        _appleAuthManager?.QuickLogin(GenerateNonce(rawNonce), credential =>
        {
            if (credential is not IAppleIDCredential apple)
                return;

            Identity.SignInWithCredential(CredentialOf(apple, rawNonce));
            if (apple.FullName is { } name)
                Identity.UpdateUserProfile(name);

            if (TakeCurrentUser())
                Preferences.Set(AppleUserIdKey, apple.User);
        }, static _ => { });
    }

    /// <summary>Signs in a player who is still known to Apple, and asks all others.</summary>
    public void CheckCredentialStatusForUserId(string appleUserId) =>
        _appleAuthManager?.GetCredentialState(appleUserId, state =>
    {
        if (state is CredentialState.Revoked or CredentialState.NotFound)
            OnClick_Apple_Login();
        else if (state == CredentialState.Authorized)
            SetupAppleData(appleUserId, null);
        else
            Fail();
    }, _ => OnClick_Apple_Login());

    /// <summary>Proves a new sign-in to the identity service, and stores its data on the device.</summary>
    public IEnumerator Firebase_Connect(ICredential credential, string RawNonce)
    {
        var apple = (IAppleIDCredential)credential;
        var proof = CredentialOf(apple, RawNonce);
        SecureStore.Set(StoredToken, proof.Token);
        SecureStore.Set(StoredCode, proof.AuthorizationCode);
        yield return Prove(proof, "User", () =>
        {
            GetUserInfo(apple);
            if (apple.FullName is { } name)
            {
                Preferences.Set(StoredName, name);
                Identity.UpdateUserProfile(name);
            }

            Preferences.Set(AppleUserIdKey, apple.User);
        });
    }

    /// <summary>Signs in again with the stored data.</summary>
    [Unused]
    public IEnumerator Auto_Firebase_Connect(string RawNonce) =>
        Prove(new ProviderCredential(Provider, SecureStore.Get(StoredToken), RawNonce, SecureStore.Get(StoredCode)),
            "Auto User", () =>
        {
            Auto_GetUserInfo();
            if (Preferences.GetText(StoredName) is { Length: > 0 } name)
                Identity.UpdateUserProfile(name);
        });

    public void GetUserInfo(IAppleIDCredential appleIdCredential)
    {
        if (Identity.CurrentUser is not { } account)
        {
            Fail();
            return;
        }

        TakeMail(account.Email);
        Preferences.Set(StoredUser, appleIdCredential.User);
        Finish();
        if (SignsInAutomatically)
            Preferences.Set(StoredMail, User_email);
    }

    /// <summary>Signs in with the stored data. The parameters are not needed for it.</summary>
    public void SetupAppleData(string appleUserId, ICredential? receivedCredential) => Auto_GetUserInfo();

    public void Auto_GetUserInfo()
    {
        TakeMail(Preferences.GetText(StoredMail));
        Finish();
    }

    /// <summary>SHA-256 as 64 lower-case hexadecimal digits.</summary>
    public static string GenerateNonce(string _rawNonce) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.ASCII.GetBytes(_rawNonce)));

    public static void SignOut()
    {
        Preferences.Delete(AppleUserIdKey);
        foreach (var key in (string[])[IdTokenKey, StoredToken, StoredCode])
            SecureStore.Delete(key);

        foreach (var key in (string[])[StoredUser, StoredName, StoredMail])
            Preferences.Delete(key);

        // The next player may have no e-mail address and must not inherit this one.
        Instance.User_email = "";
        Log.Info("애플 로그아웃!!");
    }

    static IEnumerator WaitForServices()
    {
        yield return Wait.Until(() => User.session_server_connect);
        yield return FirebaseScript.Instance.WaitUntilReady();
    }

    static ProviderCredential CredentialOf(IAppleIDCredential apple, string rawNonce) =>
        new(Provider, Encoding.UTF8.GetString(apple.IdentityToken), rawNonce,
            Encoding.UTF8.GetString(apple.AuthorizationCode));

    IEnumerator Prove(ProviderCredential credential, string logName, Action proven)
    {
        var proof = Identity.SignInWithCredential(credential);
        yield return Wait.For(proof);
        if (!proof.IsCompletedSuccessfully)
        {
            Fail();
            yield break;
        }

        if (Identity.CurrentUser is { } account)
        {
            TakeMail(account.Email);
            Log.Info($"{logName} signed in successfully : {account.DisplayName} ({account.UserId})");
        }

        proven();
    }

    bool TakeCurrentUser()
    {
        if (Identity.CurrentUser is not { } account)
            return false;

        User.platform_type = PlatformType.Apple;
        User.platform_id = account.Email.Length > 0 ? account.Email : account.UserId;
        return IOSLogin = true;
    }

    void TakeMail(string mail)
    {
        if (mail.Length > 0)
            User.User_email = User_email = mail;
    }

    void Finish()
    {
        // Players without an e-mail address are identified by their user id, so that they don't share one account.
        // From the second sign-in on, the placeholder is their saved address.
        var placeholder = Settings.Get("PlaceholderMail");
        User.platform_type = PlatformType.Apple;
        User.platform_id = User_email.Length > 0 && User_email != placeholder
            ? User_email
            : Preferences.GetText(StoredUser);
        // The login request also has a field for the mail address, which gets the placeholder.
        if (SignsInAutomatically && User_email.Length == 0)
            TakeMail(placeholder);

        IOSLogin = true;
    }

    /// <param name="request">1 for a quick login, 2 for a login that asks the player.</param>
    static void LogFailure(int request, AuthorizationErrorCode error)
    {
        if (error != AuthorizationErrorCode.Canceled && Enum.IsDefined(error))
            Log.Info($"[{request}] Apple Login Faile : {error}");
    }

    /// <summary>Without this, the sign-in screen would wait forever.</summary>
    static void Fail()
    {
        SignInFailure.Show("IOS");
        SignInFailure.ChooseAgain();
    }
}
