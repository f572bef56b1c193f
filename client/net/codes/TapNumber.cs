namespace Ironveil.Client;

/// <summary>The part of the lobby that the player goes to, as the server is told.</summary>
public enum TapNumber : byte
{
    Inventory = 4,
    Replay = 5,
    GameRoomShop = 6,
    Capsule = 7,
    Emblem = 8,
    None = 9,
}
