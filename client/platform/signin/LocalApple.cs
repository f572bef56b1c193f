/*
 * Answers Apple logins without Apple: LocalIdentity.Ask supplies the outcome and the name, and
 * LocalIdentity.MakeToken the token. A request settles its result at once, but its callback is
 * queued from a pool thread and runs only inside Update, on the thread that calls it. Without
 * calls of Update, no login reports back.
 */
using System.Collections.Concurrent;
using System.Text;

namespace Ironveil.Client;

/// <summary>Replaces Apple's service with the accounts of <see cref="LocalIdentity"/>.</summary>
public sealed class LocalApple : IAppleService
{
    const string UserMark = "apple.";

    /// <summary>
    /// Concurrent, because Answer adds from a pool thread while Update removes.
    /// </summary>
    readonly ConcurrentQueue<Action> answers = [];

    static LocalApple() => Host.Resetting += () => Current = new LocalApple();

    /// <summary>The service in use.</summary>
    public static IAppleService Current { get; set; } = new LocalApple();

    public bool IsCurrentPlatformSupported => App.Platform == PlatformKind.IPhone;

    public void Update()
    {
        while (answers.TryDequeue(out var answer))
            answer();
    }

    public void QuickLogin(string nonce, Action<ICredential> success, Action<AuthorizationErrorCode> error) =>
        LoginWithAppleId(LoginOptions.None, nonce, success, error);

    /// <summary>
    /// The nonce goes into the token as given. LocalIdentity.SignInWithCredential compares it with
    /// IOSScript.GenerateNonce of the raw nonce, so the caller must pass the generated value here.
    /// </summary>
    public void LoginWithAppleId(LoginOptions options, string nonce, Action<ICredential> success,
        Action<AuthorizationErrorCode> error)
    {
        var (outcome, name) = LocalIdentity.Ask();
        // Built for every outcome, but handed over only on success.
        var credential = new Credential(
            UserMark + name,
            Encoding.UTF8.GetBytes(LocalIdentity.MakeToken(name, nonce)),
            Encoding.UTF8.GetBytes(Guid.NewGuid().ToString("N")),
            options.HasFlag(LoginOptions.IncludeFullName) ? name : null,
            options.HasFlag(LoginOptions.IncludeEmail) ? LocalIdentity.MailOf(name) : null);
        Answer(outcome switch
        {
            GoogleSignInStatusCode.Success => () => success(credential),
            GoogleSignInStatusCode.Canceled => () => error(AuthorizationErrorCode.Canceled),
            _ => () => error(AuthorizationErrorCode.Failed),
        });
    }

    /// <summary>Only knows the player whose name is entered on the sign-in screen.</summary>
    public void GetCredentialState(string userId, Action<CredentialState> success, Action<AuthorizationErrorCode> error)
    {
        // With " Bob " entered, the name is "bob": "apple.bob" is then authorized, while
        // "apple.ann" is not found. A cancelled outcome counts as failed here.
        var (outcome, name) = LocalIdentity.Ask();
        Answer(outcome == GoogleSignInStatusCode.Success
            ? () => success(userId == UserMark + name ? CredentialState.Authorized : CredentialState.NotFound)
            : () => error(AuthorizationErrorCode.Failed));
    }

    void Answer(Action answer) => Task.Run(() => answers.Enqueue(answer));

    sealed record Credential(string User, byte[] IdentityToken, byte[] AuthorizationCode, string? FullName,
        string? Email) : IAppleIDCredential;
}
