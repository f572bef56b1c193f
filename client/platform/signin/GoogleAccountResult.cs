namespace Ironveil.Client;

/// <summary>What signing in with an outside account gave.</summary>
public sealed class GoogleAccountResult
{
    public string idToken = "";

    /// <summary>The account's user id.</summary>
    public string accessToken = "";
    public string errorMsg = "";
    public string email = "";
}
