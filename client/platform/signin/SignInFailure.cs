namespace Ironveil.Client;

/// <summary>What all sign-in bridges do when they fail.</summary>
static class SignInFailure
{
    const int GameTitleText = 1610;
    const int FailedText = 3435;

    /// <summary>None outside the title.</summary>
    public static LoginUI? Login => UIManager.instance.GetUI<LoginUI>(false);

    public static void Tell(string service, string reason = "")
    {
        var message = $"{service} {TLanguageManager.GetText(FailedText)}";
        UIManager.instance.OpenTextUI(TLanguageManager.GetText(GameTitleText), reason.Length > 0 ? $"{message}\n[{reason}]" : message);
    }

    /// <summary>The next start does not sign in by itself.</summary>
    public static void ForgetChoice() => Preferences.Set(LoginUI.AutoLogin, 0);

    /// <summary>The player has to choose again how to sign in.</summary>
    public static void ChooseAgain()
    {
        ForgetChoice();
        Login?.LoginButtonInit();
    }
}
