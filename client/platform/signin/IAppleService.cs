namespace Ironveil.Client;

/// <summary>Why signing in with Apple has failed.</summary>
public enum AuthorizationErrorCode
{
    Unknown = 1000,
    Canceled = 1001,
    InvalidResponse = 1002,
    NotHandled = 1003,
    Failed = 1004,
}

/// <summary>Whether Apple still knows a user who has signed in before.</summary>
public enum CredentialState
{
    Revoked = 0,
    Authorized = 1,
    NotFound = 2,
    Transferred = 3,
}

/// <summary>What the player is asked to share when signing in.</summary>
[Flags]
public enum LoginOptions
{
    None = 0,
    IncludeFullName = 1,
    IncludeEmail = 2,
}

public interface ICredential
{
    string User { get; }
}

public interface IAppleIDCredential : ICredential
{
    byte[] IdentityToken { get; }

    byte[] AuthorizationCode { get; }

    string? FullName { get; }

    string? Email { get; }
}

/// <summary>Sign in with Apple. All callbacks are called inside <see cref="Update"/>.</summary>
public interface IAppleService
{
    bool IsCurrentPlatformSupported { get; }

    void Update();

    /// <summary>Signs in without asking the player, if they have signed in before.</summary>
    void QuickLogin(string nonce, Action<ICredential> success, Action<AuthorizationErrorCode> error);

    void LoginWithAppleId(LoginOptions options, string nonce, Action<ICredential> success,
        Action<AuthorizationErrorCode> error);

    void GetCredentialState(string userId, Action<CredentialState> success, Action<AuthorizationErrorCode> error);
}
