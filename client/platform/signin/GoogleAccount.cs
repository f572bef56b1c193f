/*
 * Turns the identity service's sign-in task into a callback on the main thread. SignIn creates a
 * GoogleAccountObj for each attempt, and the task's continuation has Read translate the outcome
 * into an error code and a result. The continuation queues both on that object, whose EveryFrame
 * then calls the callback and destroys the object.
 */
namespace Ironveil.Client;

/// <summary>Signs in with the external account service and calls back on the main thread.</summary>
public static class GoogleAccount
{
    public delegate void GoogleAccountCallback(eLoginError error, GoogleAccountResult result);

    public static string webClientId => Settings.Get("WebClientId");

    /// <summary>Starts one attempt. The callback is called exactly once.</summary>
    public static void SignIn(GoogleAccountCallback callback)
    {
        InitConfigration();
        var made = SceneObject.Create(nameof(GoogleAccountObj));
        // The answer may arrive after a scene change, and without its holder it would never be
        // delivered.
        made.KeepAcrossScenes();
        var holder = made.Add<GoogleAccountObj>();
        // The continuation runs on a pool thread, so it only uses the holder's two locked methods.
        LocalIdentity.Current.SignIn().ContinueWith(signIn =>
        {
            var (error, result) = Read(signIn);
            // Queue before setting the flag: the holder ends in the frame that sees the flag, and
            // a later entry could be lost.
            holder.AddCallback(callback, error, result);
            holder.DestroyFlag();
        }, TaskScheduler.Default);
    }

    /// <summary>Signs in without reporting the result.</summary>
    public static void Init()
    {
        InitConfigration();
        LocalIdentity.Current.SignIn();
    }

    /// <summary>
    /// Keeps an existing configuration, so a changed client id has no effect until Configuration is
    /// null again.
    /// </summary>
    public static void InitConfigration() =>
        LocalIdentity.Current.Configuration ??= new GoogleSignInConfiguration(webClientId, RequestIdToken: true,
            UseGameSignIn: false, HidePopups: false, ["email", "profile"]);

    [Unused]
    public static void SignOut()
    {
        LocalIdentity.Current.SignOut();
        LocalIdentity.Current.Configuration = null;
    }

    /// <summary>
    /// Success, SuccessCached and unlisted values all give SUCCESS, so Read checks for it.
    /// </summary>
    public static eLoginError Proc_Error(GoogleSignInStatusCode state) => state switch
    {
        GoogleSignInStatusCode.ApiNotConnected => eLoginError.ERR_GOOGLE_API_NOT_CONNECTED,
        GoogleSignInStatusCode.Canceled or GoogleSignInStatusCode.Error => eLoginError.CANCLE,
        GoogleSignInStatusCode.Interrupted => eLoginError.ERR_GOOGLE_INTERRUPTED,
        GoogleSignInStatusCode.InvalidAccount => eLoginError.ERR_GOOGLE_INVALID_ACCOUNT,
        GoogleSignInStatusCode.Timeout => eLoginError.ERR_GOOGLE_TIMEOUT,
        GoogleSignInStatusCode.DeveloperError => eLoginError.ERR_GOOGLE_DEVELOPER_ERROR,
        GoogleSignInStatusCode.InternalError => eLoginError.ERR_GOOGLE_INTERNAL_ERROR,
        GoogleSignInStatusCode.NetworkError => eLoginError.ERR_NETWORK_ERROR,
        _ => eLoginError.SUCCESS,
    };

    static (eLoginError, GoogleAccountResult) Read(Task<IdentityUser> signIn)
    {
        if (signIn.IsCanceled)
            return (eLoginError.CANCLE, new GoogleAccountResult());

        if (signIn.IsCompletedSuccessfully)
            return (eLoginError.SUCCESS, new GoogleAccountResult
            {
                idToken = signIn.Result.IdToken,
                accessToken = signIn.Result.UserId,
                email = signIn.Result.Email,
            });

        // Treat an error as a failure even if its status says success.
        if (signIn.Exception?.InnerException is SignInException failure
            && Proc_Error(failure.Status) is not eLoginError.SUCCESS and var known)
            return (known, new GoogleAccountResult());

        // Reached by other exceptions, or by a SignInException with a status such as SuccessCached
        // (-1). Only this failure carries a message.
        const eLoginError unexpected = eLoginError.ERR_UNEXPECTED_EXCEPTION;
        return (unexpected, new GoogleAccountResult { errorMsg = "SNS 로그인에 실패 하였습니다.\n" + unexpected });
    }
}
