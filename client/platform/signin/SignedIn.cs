namespace Ironveil.Client;

/// <summary>
/// The account service with which the player is signed in. It is shared by all services, so that signing in with one
/// ends the state of another.
/// </summary>
static class SignedIn
{
    static SignedIn() => Host.Resetting += () => Service = null;

    /// <summary>Null until a sign-in was successful.</summary>
    public static PlatformType? Service { get; private set; }

    public static void Set(PlatformType service, bool isSignedIn)
    {
        if (isSignedIn)
            Service = service;
        else if (Service == service)
            Service = null;
    }

    /// <summary>Called when a new sign-in starts, perhaps by another player.</summary>
    public static void Forget()
    {
        Service = null;
        GPGSscript.Instance.StopSigningIn();
        IOSScript.Instance.User_email = "";
        var user = UserInfo.instance.myStats.lobbyuserData;
        user.User_email = user.platform_id = "";
        user.cash_coin = user.timestamp = 0;
        user.nowViewWeaponType = 0;
    }
}
