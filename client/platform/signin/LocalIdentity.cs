namespace Ironveil.Client;

/// <summary>
/// Accounts of this computer: whoever types a name is that player, with whichever service. The
/// setting "SignIn" makes all of them cancel or fail, by the name of a <see cref="GoogleSignInStatusCode"/>.
/// </summary>
public sealed class LocalIdentity : IIdentityService
{
    volatile IdentityUser? chosen;
    volatile IdentityUser? current;

    static LocalIdentity() => Host.Forgetting += () => Current = new LocalIdentity();

    /// <summary>The service in use.</summary>
    public static IIdentityService Current { get; set; } = new LocalIdentity();

    public string AccountName { get; set; } = "";

    public GoogleSignInConfiguration? Configuration { get; set; }

    public IdentityUser? CurrentUser => current;

    public Task<IdentityUser> SignIn()
    {
        var (outcome, name) = Ask();
        // Two sign-ins may overlap: the second must not void the token of the first.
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

    public Task SignInWithCredential(string idToken) => Accept(chosen is { } user && user.IdToken == idToken ? user : null);

    public Task SignInWithCredential(ProviderCredential credential)
    {
        var nonce = credential.RawNonce.Length > 0 ? IOSScript.GenerateNonce(credential.RawNonce) : "";
        return Accept(credential.Token.Split(':', 2) is [var given, var name] && given == nonce ? new IdentityUser(MailOf(name), MailOf(name)) : null);
    }

    public void UpdateUserProfile(string displayName) => current = current is { } user ? user with { DisplayName = displayName } : null;

    public void SignOut() => (chosen, current) = (null, null);

    /// <summary>How a sign-in would end now, and as whom.</summary>
    internal static (GoogleSignInStatusCode Outcome, string Name) Ask()
    {
        var outcome = Enum.TryParse<GoogleSignInStatusCode>(Settings.Get("SignIn"), ignoreCase: true, out var wanted) ? wanted : GoogleSignInStatusCode.Success;
        var name = NameOf(Current.AccountName);
        return (outcome == GoogleSignInStatusCode.Success && name.Length == 0 ? GoogleSignInStatusCode.InvalidAccount : outcome, name);
    }

    /// <summary>However a player types a name, it is the same account.</summary>
    internal static string NameOf(string typed) => typed.Trim().ToLowerInvariant();

    internal static string MailOf(string name) => name.Contains('@') ? name : name + Settings.Get("MailDomain");

    /// <summary>What a local provider hands out, and this service accepts.</summary>
    internal static string MakeToken(string name, string hashedNonce) => $"{hashedNonce}:{name}";

    Task Accept(IdentityUser? user) => Task.Run(() => current = user ?? throw new SignInException(GoogleSignInStatusCode.InvalidAccount));
}
