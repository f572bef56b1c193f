namespace Ironveil.Client;

/// <summary>The state of a room, as in <see cref="Room_Info.room_status"/>.</summary>
public enum GameRoom_Status : byte
{
    WAITROOM_STATUS = 0,
    LOADINGROOM_STATUS = 1,
    GAMINGROOM_STATUS = 2,
    MATCHINGROOM_STATUS = 3,
}
