namespace Ironveil.Client;

/// <summary>Where the servers listen.</summary>
public static class Ports
{
    /// <summary>Of the file that names the servers, where the local server hands it out.</summary>
    public const ushort Manager = 27929;

    public const ushort Session = 27930, Lobby = 27931;
}
