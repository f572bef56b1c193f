namespace Ironveil.Client;

/// <summary>The lobby page that the player opens, as reported to the server.</summary>
public enum TapNumber : byte
{
    Inventory = 4,
    Replay = 5,
    GameRoomShop = 6,
    Capsule = 7,
    Emblem = 8,
    None = 9,
}
