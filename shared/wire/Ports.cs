namespace Ironveil.Client;

/// <summary>The ports of the servers.</summary>
public static class Ports
{
    /// <summary>The local server provides the list of servers here, as a file.</summary>
    public const ushort Manager = 27929;

    public const ushort Session = 27930, Lobby = 27931;
}
