namespace Ironveil.Client;

/// <summary>
/// Local accounts: entering a name signs in as that player, with any service. The setting "SignIn" makes every
/// attempt fail or be cancelled, given by the name of a <see cref="GoogleSignInStatusCode"/>.
/// </summary>
public sealed class LocalIdentity : IIdentityService
{
    /// <summary>The player who has entered a name. Their token must still be accepted.</summary>
    volatile IdentityUser? chosen;

    /// <summary>The player who is signed in.</summary>
    volatile IdentityUser? current;

    static LocalIdentity() => Host.Resetting += () => Current = new LocalIdentity();

    /// <summary>The service in use.</summary>
    public static IIdentityService Current { get; set; } = new LocalIdentity();

    public string AccountName { get; set; } = "";

    public GoogleSignInConfiguration? Configuration { get; set; }

    public IdentityUser? CurrentUser => current;

    public Task<IdentityUser> SignIn()
    {
        var (outcome, name) = Ask();
        // Two sign-ins may overlap. The second one must not invalidate the token of the first.
        var user = new IdentityUser(name, MailOf(name), chosen?.IdToken ?? Guid.NewGuid().ToString("N"));
        if (outcome == GoogleSignInStatusCode.Success)
            chosen = user;

        return outcome switch
        {
            GoogleSignInStatusCode.Success => Task.Run(() => user),
            GoogleSignInStatusCode.Canceled => Task.FromCanceled<IdentityUser>(new CancellationToken(true)),
            _ => Task.FromException<IdentityUser>(new SignInException(outcome)),
        };
    }

    public Task SignInWithCredential(string idToken) =>
        Accept(chosen is { } user && user.IdToken == idToken ? user : null);

    public Task SignInWithCredential(ProviderCredential credential)
    {
        // Apple's token contains the hash of the nonce. Facebook's token has none.
        var nonce = credential.RawNonce.Length > 0 ? IOSScript.GenerateNonce(credential.RawNonce) : "";
        // The address is also the user id, because Facebook accounts are identified by that id, and all others by the
        // address. So a name leads to the same account with each service.
        return Accept(credential.Token.Split(':', 2) is [var given, var name]
            && given == nonce ? new IdentityUser(MailOf(name), MailOf(name)) : null);
    }

    public void UpdateUserProfile(string displayName) =>
        current = current is { } user ? user with { DisplayName = displayName } : null;

    public void SignOut()
    {
        chosen = null;
        current = null;
    }

    /// <summary>The result of signing in now, and the account name.</summary>
    internal static (GoogleSignInStatusCode Outcome, string Name) Ask()
    {
        var outcome = Enum.TryParse<GoogleSignInStatusCode>(Settings.Get("SignIn"), ignoreCase: true, out var wanted)
            ? wanted
            : GoogleSignInStatusCode.Success;
        var name = NameOf(Current.AccountName);
        if (outcome == GoogleSignInStatusCode.Success && name.Length == 0)
            outcome = GoogleSignInStatusCode.InvalidAccount;

        return (outcome, name);
    }

    /// <summary>
    /// Ignores case and surrounding spaces, so that every way of typing a name leads to the same account.
    /// </summary>
    internal static string NameOf(string typed) => typed.Trim().ToLowerInvariant();

    internal static string MailOf(string name) => name.Contains('@') ? name : name + Settings.Get("MailDomain");

    /// <summary>The token issued by a local provider and accepted by this service.</summary>
    internal static string MakeToken(string name, string hashedNonce) => $"{hashedNonce}:{name}";

    Task Accept(IdentityUser? user) =>
        Task.Run(() => current = user ?? throw new SignInException(GoogleSignInStatusCode.InvalidAccount));
}
