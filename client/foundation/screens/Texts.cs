namespace Ironveil.Client;

/// <summary>Text numbers that several screens use. A text that only one screen uses is a constant there.</summary>
public static class Texts
{
    /// <summary>The title of a message.</summary>
    public const int Notice = 18;

    /// <summary>The title of an error message.</summary>
    public const int Error = 1953;

    /// <summary>The server has ended the connection.</summary>
    public const int Disconnected = 2023;

    public const int CantReachServers = 2043;

    public const int ConnectionLost = 2045;
}
