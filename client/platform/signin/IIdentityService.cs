namespace Ironveil.Client;

/// <summary>Why signing in with an outside account ended.</summary>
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

/// <summary>What the game asks of the account service.</summary>
public sealed record GoogleSignInConfiguration(string WebClientId, bool RequestIdToken, bool UseGameSignIn, bool HidePopups, IReadOnlyList<string> AdditionalScopes);

/// <summary>A signed-in outside account. The e-mail may be empty.</summary>
public sealed record IdentityUser(string UserId, string Email, string IdToken = "", string DisplayName = "");

/// <summary>What Apple or Facebook have given as proof. Its text form shows none of it.</summary>
public sealed record ProviderCredential(string Provider, string Token, string RawNonce = "", string AuthorizationCode = "")
{
    public override string ToString() => Provider;
}

public sealed class SignInException(GoogleSignInStatusCode status) : Exception(status.ToString())
{
    public GoogleSignInStatusCode Status => status;
}

/// <summary>
/// The outside services that know who a player is. Their tasks end on threads of their own; a cancelled one means that
/// the player gave up.
/// </summary>
public interface IIdentityService
{
    /// <summary>The account that the player has named on the sign-in screen; a service that asks him itself needs none.</summary>
    string AccountName { get; set; }

    GoogleSignInConfiguration? Configuration { get; set; }

    /// <summary>Lets the player choose an account. Fails with a <see cref="SignInException"/>.</summary>
    Task<IdentityUser> SignIn();

    /// <summary>Proves with the token of <see cref="SignIn"/> who the player is.</summary>
    Task SignInWithCredential(string idToken);

    Task SignInWithCredential(ProviderCredential credential);

    /// <summary>Gives the current user, if there is one, another name.</summary>
    void UpdateUserProfile(string displayName);

    /// <summary>Whose credential was accepted last.</summary>
    IdentityUser? CurrentUser { get; }

    void SignOut();
}
