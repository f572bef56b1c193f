using System.Collections;

namespace Ironveil.Client;

// The player's account.
public partial class Lobby_OptionUI
{
    const int LogOutTitle = 1722;
    const int LogOutText = 1727;

    /// <summary>Unlinks the Facebook account.</summary>
    public Button Bfacebook = null!;

    /// <summary>
    /// Links a Facebook account. Only available after signing in with Google or Apple, since it would replace any
    /// other sign-in.
    /// </summary>
    public Button facebookSignIn = null!;

    // The marks for the service with which the player has signed in.
    public SceneObject Apple = null!;
    public SceneObject Google = null!;

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    /// <summary>Shows how the player has signed in, and offers to link the account if that is possible.</summary>
    void PlatformCheck()
    {
        switch (User.platform_type)
        {
            case PlatformType.PC:
                // The value before signing in. Every sign-in sets another one, so this doesn't happen at the moment.
                Apple.SetActive(true);
                Google.SetActive(true);
                break;
            case PlatformType.Google:
                Apple.SetActive(false);
                Google.SetActive(true);
                Bfacebook.Interactable = true;
                break;
            case PlatformType.Apple:
                Apple.SetActive(true);
                Google.SetActive(false);
                Bfacebook.Interactable = true;
                break;
            case PlatformType.Facebook:
                Apple.SetActive(false);
                Google.SetActive(false);
                // Without Facebook, this player couldn't sign in any more.
                Bfacebook.Interactable = false;
                break;
        }

        FacebookButtonCheck();
    }

    void FacebookButtonCheck()
    {
        Bfacebook.Owner.SetActive(FacebookScript.IsLoggedIn);
        var canAddFacebook = User.platform_type is PlatformType.Google or PlatformType.Apple;
        facebookSignIn.Owner.SetActive(canAddFacebook && !FacebookScript.IsLoggedIn);
    }

    /// <summary>Links or unlinks the Facebook account.</summary>
    public void FacebookState(bool state)
    {
        FacebookScript.Instance.FacebookInitialize();
        FacebookScript.Instance.FacebookLoginToggle(state);
        StartRoutine(ShowLink(state));
    }

    IEnumerator ShowLink(bool state)
    {
        yield return Wait.Until(() => FacebookScript.IsLoggedIn == state);
        FacebookButtonCheck();
    }

    public void logOut() => UIManager.instance.OpenTextUI(
        GetLanguageText(LogOutTitle, isCapital: true), GetLanguageText(LogOutText), GetLanguageText(Texts.Yes),
        GetLanguageText(Texts.No), LogOutToDo);

    /// <summary>Signs the player out and returns to the title.</summary>
    /// <param name="input">Whether the player has confirmed it.</param>
    public void LogOutToDo(bool input)
    {
        if (!input)
            return;

        SignOut();
        SignInFailure.ForgetChoice();
        User.already_platform_login = false;
        User.platform_id = "";
        User.platform_type = PlatformType.PC;
        GameNet.TCP?.Disconnect();
        LoadSceneManager.instance.LogOut = true;
        LoadSceneManager.instance.LoadScene(eSceneType.Title);
    }

    static void SignOut()
    {
        if (User.platform_type == PlatformType.Google && GPGSscript.Instance.GPGSLogin)
            GPGSscript.Instance.GoogleLoginToggle(false);

        if (User.platform_type == PlatformType.Apple)
        {
            LocalIdentity.Current.SignOut();
            IOSScript.SignOut();
            IOSScript.Instance.IOSLogin = false;
        }

        var mayUseFacebook = User.platform_type is PlatformType.Google or PlatformType.Apple or PlatformType.Facebook;
        if (mayUseFacebook && FacebookScript.IsLoggedIn)
            FacebookScript.Instance.FacebookLoginToggle(false);
    }

    public void Account_withdrawal() => UIManager.instance.Open<Popup_Account_withdrawal>();

    public void InquireButton() => UIManager.instance.Open<Popup_Inquire>();

    /// <summary>The editor of the touch buttons also changes some of the options.</summary>
    public void OnClick_ButtonSetting()
    {
        SaveOptions();
        UIManager.instance.Open<ButtonSettingUI>();
    }
}
