namespace Ironveil.Server;

/// <summary>Somebody at the session server, who signs in and is sent on to a game server.</summary>
public sealed class Visitor(Link link)
{
    public Link Link => link;

    /// <summary>Who it is, once signed in.</summary>
    public Account? Account { get; set; }
}
