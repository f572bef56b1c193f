using System.Collections;

namespace Ironveil.Client;

// Friends from outside the game: on Facebook, and by invitation link.
public sealed partial class LobbyFriendsUI
{
    // Marks how the player has signed in.
    public SceneObject Google = null!;
    public SceneObject Apple = null!;

    /// <summary>A mark, visible while the player is signed in to Facebook. A click on it does nothing.</summary>
    public Button Bfacebook = null!;

    /// <summary>
    /// Links a Facebook account. Only available after signing in with Google or Apple, since it would replace any
    /// other sign-in.
    /// </summary>
    public Button facebookSignIn = null!;

    /// <summary>False while signing in or out is in progress.</summary>
    [NotStored] public bool CanTouchFacebook = true;

    static bool IsOnFacebook => FacebookScript.IsLoggedIn;

    /// <summary>Prepares the invitation link that <see cref="shareBtn"/> shares.</summary>
    protected override void WhenStarted()
    {
        FirebaseScript.Instance.DynamicLinksShare();
        // The page is created again with each lobby, but the handler must only be registered once.
        LocalAppServices.Current.DynamicLinkReceived -= FirebaseScript.Instance.OnDynamicLink;
        LocalAppServices.Current.DynamicLinkReceived += FirebaseScript.Instance.OnDynamicLink;
    }

    /// <summary>Hiding the page ends the wait for Facebook.</summary>
    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        CanTouchFacebook = true;
    }

    /// <summary>
    /// Shows the mark of the service that the player has signed in with. In the lobby, the platform is never <see
    /// cref="PlatformType.PC"/>, which is the value before signing in.
    /// </summary>
    void PlatformCheck()
    {
        var platform = User.platform_type;
        if (platform is not (PlatformType.PC or PlatformType.Google or PlatformType.Apple or PlatformType.Facebook))
            return;

        Google.SetActive(platform is PlatformType.PC or PlatformType.Google);
        Apple.SetActive(platform is PlatformType.PC or PlatformType.Apple);
        // Without effect: FacebookButtonCheck is called next and sets this again if the mark is visible.
        if (platform != PlatformType.PC)
            Bfacebook.Interactable = platform != PlatformType.Facebook;
    }

    /// <summary>Updates the mark, the button and the list for Facebook. Also called after a failed sign-in.</summary>
    public void FacebookButtonCheck()
    {
        FBContent.Owner.SetActive(IsOnFacebook);
        facebookSignIn.Owner.SetActive(!IsOnFacebook
            && User.platform_type is (PlatformType.Google or PlatformType.Apple));
        if (IsOnFacebook)
        {
            Bfacebook.Owner.SetActive(true);
            Bfacebook.Interactable = false;
        }
        else if (Bfacebook.Owner.Active)
        {
            Bfacebook.Owner.SetActive(false);
            Bfacebook.Interactable = true;
        }
    }

    /// <summary>
    /// Called when the tab of the Facebook friends is opened. It stays empty, because the game doesn't request these
    /// friends at the moment: DealWidthFBMenu does nothing.
    /// </summary>
    void SocialFriendsList()
    {
        FBContent.Owner.SetActive(IsOnFacebook);
        if (IsOnFacebook)
            FacebookScript.Instance.DealWidthFBMenu(true);
    }

    /// <summary>Adds the row of a Facebook friend.</summary>
    public void CreateFriOBJ(string uid, string name, Sprite? picture) =>
        Rows.Add(FBContent, FriOBJ).FacebookExchangeInfo(uid, name, picture);

    /// <summary>Signs in to Facebook (true) or out.</summary>
    public void FacebookState(bool state)
    {
        // A player who has signed in to the game with Facebook can't change that here.
        if (FacebookScript.Instance.FBLogin || !CanTouchFacebook)
            return;

        CanTouchFacebook = false;
        FacebookScript.Instance.FacebookInitialize();
        FacebookScript.Instance.FacebookLoginToggle(state);
        StartRoutine(ILogin(state));
    }

    IEnumerator ILogin(bool state)
    {
        yield return Wait.Until(() => IsOnFacebook == state);
        CanTouchFacebook = true;
        FacebookButtonCheck();
    }

    /// <summary>Shares an invitation to the game.</summary>
    public void shareBtn()
    {
        AndroidShare.instance.SetDymaicLink();
        AndroidShare.instance.Share();
    }
}
