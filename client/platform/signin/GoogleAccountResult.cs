namespace Ironveil.Client;

/// <summary>The result of signing in with an external account.</summary>
public sealed class GoogleAccountResult
{
    public string idToken = "";

    /// <summary>The user id of the account, despite the name.</summary>
    [Unused] public string accessToken = "";
    public string errorMsg = "";
    public string email = "";
}
