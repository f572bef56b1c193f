namespace Ironveil.Client;

/// <summary>The service with which the player has signed in.</summary>
public enum PlatformType
{
    PC = 0,
    Google = 5,
    Apple = 6,
    Facebook = 7,
    PAXID = 8,
}
