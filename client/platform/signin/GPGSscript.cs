using System.Collections;

namespace Ironveil.Client;

/// <summary>
/// Signs the player in with Google and then requests their account from the session server. It keeps its state when
/// the player returns to the title screen.
/// </summary>
public sealed class GPGSscript : MonoSingleTon<GPGSscript>
{
    /// <summary>Seconds until an unanswered sign-in request is repeated.</summary>
    const float RepeatDelay = 2;

    /// <summary>The number of the latest sign-in attempt.</summary>
    int attempt;
    Routine? signingIn;
    Routine? waitingForAnswer;

    /// <summary>Whether the player has signed in with Google.</summary>
    public bool GPGSLogin
    {
        get => SignedIn.Service == PlatformType.Google;
        set => SignedIn.Set(PlatformType.Google, value);
    }

    /// <summary>Whether the player has chosen this account service.</summary>
    [NotStored] public bool GPGSConnected;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    public void GPGSinit() => GPGSConnected = true;

    /// <summary>Signs in as soon as the session server has sent its greeting.</summary>
    public void AutoLogin()
    {
        StopSigningIn();
        signingIn = StartRoutine(doAutoLogin());
    }

    /// <summary>Ends the current attempt. A late answer to it is ignored.</summary>
    public void StopSigningIn()
    {
        attempt++;
        signingIn?.Stop();
        waitingForAnswer?.Stop();
    }

    /// <summary>Signs in (true) or out. The game only calls it to sign out.</summary>
    public void GoogleLoginToggle(bool toggle)
    {
        if (toggle)
        {
            GoogleAccount.SignIn((error, result) =>
            {
                if (error == eLoginError.SUCCESS)
                    StartRoutine(coLogin(result));
            });
            return;
        }

        waitingForAnswer?.Stop();
        LocalIdentity.Current.SignOut();
        GPGSLogin = false;
    }

    IEnumerator doAutoLogin()
    {
        yield return Wait.Until(() => GPGSConnected && User.session_server_connect);
        // Never true at the moment, because LoginUI calls SignedIn.Forget before it starts a sign-in.
        if (GPGSLogin)
            yield return FirebaseScript.Instance.WaitUntilReady();

        var thisAttempt = attempt;
        GoogleAccount.SignIn((error, result) =>
        {
            if (attempt != thisAttempt)
                return;

            if (error == eLoginError.SUCCESS)
                signingIn = StartRoutine(coLogin(result));
            else
                Fail(result.errorMsg);
        });
    }

    /// <summary>Proves the player's identity to the identity service.</summary>
    public IEnumerator coLogin(GoogleAccountResult accountData)
    {
        User.User_email = accountData.email;
        var proof = LocalIdentity.Current.SignInWithCredential(accountData.idToken);
        yield return Wait.For(proof);
        if (proof.IsCompletedSuccessfully)
        {
            GetUserInfo();
            yield break;
        }

        Log.Error("Google - SignInWithCredentialAsync was canceled : " + proof.Exception?.InnerException?.Message);
        Fail("");
    }

    public void GetUserInfo()
    {
        if (LocalIdentity.Current.CurrentUser is not { } account)
        {
            Fail("");
            return;
        }

        User.platform_type = PlatformType.Google;
        if (account.Email.Length > 0)
            User.User_email = account.Email;

        GPGSLogin = true;
        if (User.User_email.Length == 0)
            User.User_email = Settings.Get("PlaceholderMail");

        // Use the user id for players without an e-mail address, so that they don't share one account.
        PlatformInfo_Req(account.Email.Length > 0 ? account.Email : account.UserId);
    }

    public void PlatformInfo_Req(string email)
    {
        waitingForAnswer?.Stop();
        waitingForAnswer = StartRoutine(Waiting_PlatformLogin_Ack(email));
    }

    /// <summary>
    /// Repeats the request until the session server has found the account, has banned the player, or is disconnected.
    /// </summary>
    IEnumerator Waiting_PlatformLogin_Ack(string email)
    {
        while (!User.plaform_login_ack && !UIManager.instance.IsOpen<Popup_BanNoticeUI>()
            && GameNet.TCP is { } link && link.IsConnected())
        {
            User.platform_type = PlatformType.Google;
            User.platform_id = email;
            link.Send(GameServer_Client_PlatformLogin.KX_PLATFORM_LOGIN_REQ, p =>
            {
                p.Write((int)PlatformType.Google);
                p.Write(email);
                p.Write((int)JavaPlugin.instance.CountryType);
            });
            yield return Wait.Seconds(RepeatDelay);
        }
    }

    /// <summary>Lets the player choose again how to sign in.</summary>
    static void Fail(string reason)
    {
        SignInFailure.Show("Google", reason);
        SignInFailure.ChooseAgain();
    }
}
