namespace Ironveil.Client;

/// <summary>What a room is doing, as <see cref="Room_Info.room_status"/> holds it.</summary>
public enum GameRoom_Status : byte
{
    WAITROOM_STATUS = 0,
    LOADINGROOM_STATUS = 1,
    GAMINGROOM_STATUS = 2,
    MATCHINGROOM_STATUS = 3,
}
