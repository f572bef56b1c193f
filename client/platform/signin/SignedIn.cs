namespace Ironveil.Client;

/// <summary>
/// The account service through which the player is signed in. All bridges share it, so that signing in with one service
/// ends what another one has left.
/// </summary>
static class SignedIn
{
    static SignedIn() => Host.Forgetting += () => Service = null;

    /// <summary>None before a sign-in has succeeded.</summary>
    public static PlatformType? Service { get; private set; }

    public static void Set(PlatformType service, bool isSignedIn)
    {
        if (isSignedIn)
            Service = service;
        else if (Service == service)
            Service = null;
    }

    /// <summary>A new sign-in begins, perhaps that of another player.</summary>
    public static void Forget()
    {
        Service = null;
        GPGSscript.Instance.StopSigningIn();
        IOSScript.Instance.User_email = "";
        var user = UserInfo.instance.myStats.lobbyuserData;
        user.User_email = "";
        user.platform_id = "";
    }
}
