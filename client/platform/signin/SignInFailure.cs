namespace Ironveil.Client;

/// <summary>Shared error handling of all sign-in services.</summary>
static class SignInFailure
{
    const int GameTitleText = 1610;
    const int FailedText = 3435;

    /// <summary>Null outside the title scene.</summary>
    public static LoginUI? Login => UIManager.instance.GetUI<LoginUI>(false);

    public static void Show(string service, string reason = "")
    {
        var message = $"{service} {TLanguageManager.GetText(FailedText)}";
        UIManager.instance.OpenTextUI(TLanguageManager.GetText(GameTitleText),
            reason.Length > 0 ? $"{message}\n[{reason}]" : message);
    }

    /// <summary>Prevents the next start from signing in automatically.</summary>
    public static void ForgetChoice() => Preferences.Set(LoginUI.AutoLogin, 0);

    /// <summary>Lets the player choose again how to sign in.</summary>
    public static void ChooseAgain()
    {
        ForgetChoice();
        Login?.LoginButtonInit();
    }
}
