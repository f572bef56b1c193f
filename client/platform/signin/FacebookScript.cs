using System.Collections;

namespace Ironveil.Client;

/// <summary>Signs in with Facebook, or links a Facebook account to a Google or Apple sign-in in the lobby.</summary>
public sealed partial class FacebookScript : MonoSingleTon<FacebookScript>
{
    const string Provider = "facebook.com";

    /// <summary>Whether the player has signed in with Facebook. A linked account doesn't count.</summary>
    public bool FBLogin
    {
        get => SignedIn.Service == PlatformType.Facebook;
        set => SignedIn.Set(PlatformType.Facebook, value);
    }

    /// <summary>The token from the last answer.</summary>
    [NotStored] public AccessToken? aToken;

    /// <summary>Whether Facebook has a signed-in user, including a linked account.</summary>
    public static bool IsLoggedIn => Service.IsLoggedIn;

    static IFacebookService Service => LocalFacebook.Current;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static bool HasOtherSignIn => SignedIn.Service is not (null or PlatformType.Facebook);

    static bool IsInLobby => Scenes.Active.Name == nameof(eSceneType.Lobby);

    public void FacebookInitialize()
    {
        if (Service.IsInitialized)
            Service.ActivateApp();
        else
            Service.Init(InitCallback, isGameShown => Clock.Scale = isGameShown ? 1 : 0);
    }

    public void InitCallback()
    {
        if (Service.IsInitialized)
            Service.ActivateApp();
    }

    public void FacebookAutoLogin() => StartRoutine(AutoLogin());

    /// <summary>Signs in (true) or out.</summary>
    public void FacebookLoginToggle(bool toggle)
    {
        if (toggle)
        {
            FacebookAutoLogin();
            return;
        }

        if (!HasOtherSignIn)
            LocalIdentity.Current.SignOut();
        else if ((aToken ?? Service.CurrentAccessToken) is { } token)
            SendFacebookInfo(token.UserId, AutoLogin: 0);

        Service.LogOut();
        FBLogin = false;
    }

    public IEnumerator AutoLogin()
    {
        yield return Wait.Until(() => Service.IsInitialized);
        Service.LogInWithReadPermissions(["public_profile", "email"], AuthCallback);
    }

    /// <summary>
    /// Called when the login has ended. If it was successful, requests the user's data. Otherwise the player can try
    /// again: on the friends page in the lobby, or on the sign-in screen, where all services can be chosen again.
    /// </summary>
    /// <param name="result">Null if the service ended without a result. The local one always has one.</param>
    public void AuthCallback(FacebookResult? result)
    {
        if (result is { Cancelled: false, Error.Length: 0 })
        {
            if (Service.IsLoggedIn)
            {
                Service.API("/me?fields=id,name,email", GetFacebookInfo);
                return;
            }

            ShowFailure();
            SignInFailure.ChooseAgain();
            return;
        }

        // The friends page enables its Facebook button again.
        if (result is not null && IsInLobby)
        {
            AllowRetry();
            return;
        }

        // Facebook still has another user on this device. After signing them out, the player can try again. The local
        // service never reports this.
        var isOtherUser = result is { Cancelled: false }
            && (result.Error.Contains("User logged in as different Facebook user")
                || (result.RawResult + " " + result.Error).Contains("error 304"));
        // After other failures, Facebook stays the chosen service, and the next start tries it again automatically.
        if (result is null || isOtherUser)
            SignInFailure.ForgetChoice();

        if (isOtherUser)
            FacebookLoginToggle(false);
        else
            ShowFailure();

        SignInFailure.Login?.GoogleFaceButtoON();
    }

    public void GetFacebookInfo(FacebookResult result)
    {
        if (result.Error.Length > 0 || !result.ResultDictionary.ContainsKey("id")
            || Service.CurrentAccessToken is not { } token)
        {
            ShowFailure();
            CallLogOutFaceBook();
            return;
        }

        if (result.ResultDictionary.TryGetValue("email", out var mail))
            User.User_email = mail as string ?? "";

        FillMail();
        aToken = token;
        // The account was only linked. The server isn't told about that.
        if (HasOtherSignIn)
            return;

        User.platform_type = PlatformType.Facebook;
        // GetUserInfo replaces this id with the one of the account.
        User.platform_id = token.UserId;
        StartRoutine(coLogin(token));
    }

    public IEnumerator coLogin(AccessToken accessToken)
    {
        yield return Wait.Until(() => accessToken.TokenString.Length > 0);
        var proof =
            LocalIdentity.Current.SignInWithCredential(new ProviderCredential(Provider, accessToken.TokenString));
        yield return Wait.For(proof);
        if (proof.IsCompletedSuccessfully)
            GetUserInfo();
        else
            CallLogOutFaceBook();
    }

    /// <summary>
    /// Completes the sign-in. The sign-in screen waits for <see cref="FBLogin"/>, and then shows the start button.
    /// </summary>
    public void GetUserInfo()
    {
        if (LocalIdentity.Current.CurrentUser is not { } account)
        {
            ShowFailure();
            CallLogOutFaceBook();
            return;
        }

        FBLogin = true;
        if (account.Email.Length > 0)
            User.User_email = account.Email;

        FillMail();
        User.platform_id = account.UserId;
    }

    public void CallLogOutFaceBook()
    {
        SignInFailure.ForgetChoice();
        FacebookLoginToggle(false);
        SignInFailure.Login?.GoogleFaceButtoON();
    }

    /// <summary>Sends the user's Facebook id to the server.</summary>
    /// <param name="AutoLogin">The game only sends 0, when the account is unlinked.</param>
    public void SendFacebookInfo(string uid, int AutoLogin) =>
        GameNet.TCP?.Send(GameServer_Client_PlatformLogin.KX_FACEBOOK_LOGIN_REQ, packet =>
    {
        packet.Write(uid);
        packet.Write(AutoLogin);
    });

    static void FillMail()
    {
        if (User.User_email.Length == 0)
            User.User_email = Settings.Get("PlaceholderMail");
    }

    static void ShowFailure() => SignInFailure.Show("Facebook");
}
