namespace Ironveil.Client;

/// <summary>Servers for clans have clan channels and clan matches.</summary>
public enum eGameServerType
{
    Normal = 0,
    Clan = 2,
    Unknown = 255,
}
