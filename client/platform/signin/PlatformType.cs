namespace Ironveil.Client;

/// <summary>What the player signed in with.</summary>
public enum PlatformType
{
    PC = 0,
    Google = 5,
    Apple = 6,
    Facebook = 7,
    PAXID = 8,
}
