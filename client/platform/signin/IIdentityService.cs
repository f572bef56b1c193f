namespace Ironveil.Client;

/// <summary>How signing in with an external account ended.</summary>
public enum GoogleSignInStatusCode
{
    SuccessCached = -1,
    Success = 0,
    ApiNotConnected = 1,
    Canceled = 2,
    Interrupted = 3,
    InvalidAccount = 4,
    Timeout = 5,
    DeveloperError = 6,
    InternalError = 7,
    NetworkError = 8,
    Error = 9,
}

/// <summary>The data that the game requests from the account service.</summary>
public sealed record GoogleSignInConfiguration(string WebClientId, bool RequestIdToken, bool UseGameSignIn,
    bool HidePopups, IReadOnlyList<string> AdditionalScopes);

/// <summary>A signed-in external account. The e-mail address may be empty.</summary>
public sealed record IdentityUser(string UserId, string Email, string IdToken = "", string DisplayName = "");

/// <summary>The proof of identity from Apple or Facebook. Its text form doesn't contain it.</summary>
public sealed record ProviderCredential(string Provider, string Token, string RawNonce = "",
    string AuthorizationCode = "")
{
    public override string ToString() => Provider;
}

public sealed class SignInException(GoogleSignInStatusCode status) : Exception(status.ToString())
{
    public GoogleSignInStatusCode Status => status;
}

/// <summary>
/// An external identity service. Its tasks complete on other threads. A cancelled task means that the player has
/// cancelled.
/// </summary>
public interface IIdentityService
{
    /// <summary>
    /// The account name entered on the sign-in screen. Services that ask the player themselves don't need it.
    /// </summary>
    string AccountName { get; set; }

    GoogleSignInConfiguration? Configuration { get; set; }

    /// <summary>Lets the player choose an account. Fails with a <see cref="SignInException"/>.</summary>
    Task<IdentityUser> SignIn();

    /// <summary>Proves the player's identity with the token from <see cref="SignIn"/>.</summary>
    Task SignInWithCredential(string idToken);

    /// <summary>Proves the player's identity with a credential from Apple or Facebook.</summary>
    Task SignInWithCredential(ProviderCredential credential);

    /// <summary>Changes the name of the current user, if there is one.</summary>
    void UpdateUserProfile(string displayName);

    /// <summary>The user whose credential was accepted last.</summary>
    IdentityUser? CurrentUser { get; }

    void SignOut();
}
