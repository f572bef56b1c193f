namespace Ironveil.Server;

/// <summary>The scene that a client shows.</summary>
public enum ClientScene
{
    Title,
    Lobby,
    Match,
}
