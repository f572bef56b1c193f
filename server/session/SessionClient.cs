namespace Ironveil.Server;

/// <summary>A client that is connected to the session server.</summary>
public sealed class SessionClient(Link link)
{
    public Link Link => link;

    /// <summary>The account; null before signing in.</summary>
    public Account? Account { get; set; }
}
