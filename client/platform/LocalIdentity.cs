/*
 * Signing in takes two steps that share the chosen account. SignIn builds a user from AccountName
 * and remembers it, and SignInWithCredential makes it the CurrentUser once it is given that user's
 * token. SignOut clears both.
 */
namespace Ironveil.Client;

/// <summary>
/// Accounts of this computer: whoever types a name is that player. The setting "SignIn" makes it cancel or fail, by the
/// name of a <see cref="GoogleSignInStatusCode"/>.
/// </summary>
public sealed class LocalIdentity : IIdentityService
{
    IdentityUser? chosen;

    static LocalIdentity() => Host.Forgetting += () => Current = new LocalIdentity();

    /// <summary>The service in use.</summary>
    public static IIdentityService Current { get; set; } = new LocalIdentity();

    public string AccountName { get; set; } = "";

    public GoogleSignInConfiguration? Configuration { get; set; }

    public IdentityUser? CurrentUser { get; private set; }

    public Task<IdentityUser> SignIn()
    {
        var outcome = Enum.TryParse<GoogleSignInStatusCode>(Settings.Get("SignIn"), ignoreCase: true, out var wanted) ? wanted : GoogleSignInStatusCode.Success;
        // Trimmed and in lower case, so " Ann " and "ann" are the same player.
        var name = AccountName.Trim().ToLowerInvariant();
        // The cases are tried in order, so a simulated error comes before the check for an empty
        // name. A failure leaves an earlier chosen user in place.
        return outcome switch
        {
            GoogleSignInStatusCode.Canceled => Task.FromCanceled<IdentityUser>(new CancellationToken(true)),
            not GoogleSignInStatusCode.Success => Task.FromException<IdentityUser>(new SignInException(outcome)),
            _ when name.Length == 0 => Task.FromException<IdentityUser>(new SignInException(GoogleSignInStatusCode.InvalidAccount)),
            _ => Task.FromResult(chosen = new IdentityUser(name, name.Contains('@') ? name : name + Settings.Get("MailDomain"), Guid.NewGuid().ToString("N"))),
        };
    }

    public Task SignInWithCredential(string idToken)
    {
        // Every successful SignIn makes a new token, so only the latest one is accepted.
        if (chosen is null || chosen.IdToken != idToken)
            return Task.FromException(new SignInException(GoogleSignInStatusCode.InvalidAccount));

        CurrentUser = chosen;
        return Task.CompletedTask;
    }

    public void SignOut()
    {
        chosen = null;
        CurrentUser = null;
    }
}
