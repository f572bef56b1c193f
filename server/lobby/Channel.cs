namespace Ironveil.Server;

/// <summary>A part of a game server whose players see each other and each other's rooms.</summary>
public sealed class Channel(byte number, int type)
{
    public const int MostPlayers = 300;

    /// <summary>Place in the list, from 1.</summary>
    public byte Number => number;

    /// <summary>0 for everybody, 4 for clans, 8 where new players go first.</summary>
    public int Type => type;

    public string Name => $"Channel {number}";

    public List<Player> Players { get; } = [];

    public bool IsFull => Players.Count >= MostPlayers;
}
