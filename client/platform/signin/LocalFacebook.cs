/*
 * Answers Facebook requests from the local accounts, passing each callback to the
 * MainThreadDispatcher instead of calling it directly. Init keeps the onHide callback, which a
 * login calls with false when it starts and with true when it is answered. A successful login sets
 * CurrentAccessToken, on which IsLoggedIn and API depend until LogOut clears it.
 */
namespace Ironveil.Client;

/// <summary>Replaces Facebook with the accounts of <see cref="LocalIdentity"/>.</summary>
public sealed class LocalFacebook : IFacebookService
{
    /// <summary>
    /// Null until Init has been answered. A login before that skips the hiding and showing.
    /// </summary>
    Action<bool>? showGame;
    string name = "";

    static LocalFacebook() => Host.Resetting += () => Current = new LocalFacebook();

    /// <summary>The service in use.</summary>
    public static IFacebookService Current { get; set; } = new LocalFacebook();

    public bool IsInitialized { get; private set; }

    public bool IsLoggedIn => CurrentAccessToken is not null;

    public AccessToken? CurrentAccessToken { get; private set; }

    public void Init(Action onInit, Action<bool> onHide) => Answer(() =>
    {
        IsInitialized = true;
        showGame = onHide;
        onInit();
    });

    public void ActivateApp() => Log.Info("Facebook: the game is in use");

    public void LogInWithReadPermissions(IReadOnlyList<string> permissions, Action<FacebookResult?> callback)
    {
        showGame?.Invoke(false);
        Answer(() =>
        {
            // The account is asked for only now, so the name entered when the answer runs counts,
            // not the one at the call.
            showGame?.Invoke(true);
            (var outcome, name) = LocalIdentity.Ask();
            // Facebook logins have no nonce, so "bob" gets the token ":bob", which LocalIdentity
            // accepts for a credential with an empty RawNonce.
            if (outcome == GoogleSignInStatusCode.Success)
                CurrentAccessToken = new AccessToken("facebook." + name, LocalIdentity.MakeToken(name, ""));

            callback(outcome switch
            {
                GoogleSignInStatusCode.Success => new FacebookResult(),
                GoogleSignInStatusCode.Canceled => new FacebookResult(Cancelled: true),
                _ => new FacebookResult(outcome.ToString()),
            });
        });
    }

    /// <summary>
    /// The token is checked when the answer runs, so a LogOut in between leads to the error result.
    /// </summary>
    public void API(string query, Action<FacebookResult> callback) =>
        Answer(() => callback(CurrentAccessToken is { } token
        ? new FacebookResult
        {
            ResultDictionary = new Dictionary<string, object?>
            {
                ["id"] = token.UserId,
                ["name"] = name,
                ["email"] = LocalIdentity.MailOf(name),
            }
        }
        : new FacebookResult("nobody is logged in")));

    public void LogOut() => CurrentAccessToken = null;

    static void Answer(Action answer) => MainThreadDispatcher.Instance.After(Task.CompletedTask, answer);
}
