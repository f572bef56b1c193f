namespace Ironveil.Client;

// The list, kept up with the server's notices also while the page is closed.
public partial class Lobby_WaitingRoomUI
{
    public SceneObject waitingRoomOBJ = null!;
    public Transform roomListParentTrans = null!;

    [NotStored] public Dictionary<ushort, Room_Info> Room_Dictionary = [];

    /// <summary>Every row ever made; hidden ones are used again.</summary>
    [NotStored] public List<WaitingRoomOBJ> roomList = [];

    /// <summary>Adds a room or replaces it; it becomes the last row.</summary>
    public void Add_Room_Dictionary(Room_Info room)
    {
    }

    public void Delete_Room_Dictionary(ushort room_id)
    {
    }

    public void Change_RoomUserCount_Dictaionary(byte count, ushort room_id)
    {
    }

    public void Change_RoomLeader_Dictaionary(string leaderName, ushort room_id)
    {
    }

    public void Change_RoomAutoFire_Dictaionary(bool useAutoFire, ushort room_id)
    {
    }

    public void ChangeRoomType_Notice(ushort room_id, byte type)
    {
    }

    public void ChangeIntrude_Notice(ushort room_id, bool intrude)
    {
    }

    public void ChangeTeamSwap_Notice(ushort room_id, bool team_swap)
    {
    }

    public void ChangeRoomStatus_Notice(ushort room_id, byte status)
    {
    }

    /// <summary>Hides and clears every row.</summary>
    public void RoomListObjOff()
    {
    }

    /// <summary>Writes the texts of all rooms again, in the current language.</summary>
    public void RoomListLanguageChange()
    {
    }
}
