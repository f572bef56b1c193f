namespace Ironveil.Client;

/// <summary>Signs in with a Facebook account.</summary>
[Later]
public class FacebookScript : MonoSingleTon<FacebookScript>
{
    [NotStored] public bool FBLogin;

    public void FacebookInitialize()
    {
    }

    public void FacebookAutoLogin()
    {
    }

    /// <summary>The list of friends has opened on those from Facebook.</summary>
    public void DealWidthFBMenu(bool isLoggedIn)
    {
    }

    /// <summary>Signs in (true) or out.</summary>
    public void FacebookLoginToggle(bool toggle)
    {
    }
}
