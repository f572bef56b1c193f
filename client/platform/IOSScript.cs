namespace Ironveil.Client;

/// <summary>Signs in with an Apple account.</summary>
[Later]
public class IOSScript : MonoSingleTon<IOSScript>
{
    [NotStored] public bool IOSLogin;

    public void SignOut()
    {
    }
}
