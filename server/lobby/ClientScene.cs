namespace Ironveil.Server;

/// <summary>What the client at the other end shows.</summary>
public enum ClientScene
{
    Title,
    Lobby,
    Match,
}
