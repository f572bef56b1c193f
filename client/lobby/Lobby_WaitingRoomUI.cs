namespace Ironveil.Client;

/// <summary>The rooms of the channel, and the ways into one.</summary>
[Later]
public partial class Lobby_WaitingRoomUI : UIBase
{
    /// <summary>A copy of the selected room.</summary>
    [NotStored] public Room_Info SelectRoomInfo = new();
    [NotStored] public WaitingRoomOBJ? selectRoomObj;

    /// <summary>Goes out with the next wish to join.</summary>
    [NotStored] public string password = "";

    /// <summary>The room that is being joined.</summary>
    [NotStored] public ushort room_id;

    /// <summary>The room was selected by an invitation.</summary>
    [NotStored] public bool roomSelectCheck;

    /// <summary>The list has come in which the inviting room stands.</summary>
    [NotStored] public bool inviteRoomInfoCheck;

    [LeadsTo(typeof(Popup_CreateRoomUI))]
    public void OnClick_MakeRoom()
    {
    }

    public void OnClick_GoRoom()
    {
    }

    public void OnClick_GoPracticeRoom()
    {
    }

    public void RoomPrivateCheck()
    {
    }

    public void RoomPrivateCheckOK(string password)
    {
    }

    /// <summary>Asks to join the selected room or, invited, the given one.</summary>
    public void GoRoom(bool invite, ushort room_id)
    {
    }

    public void InviteRoom_ACK(ushort id, string nickName, byte GameType, byte victoryCondition, byte mapType, bool intrude, string Password, string inviteMessage)
    {
    }

    public void InviteGoRoomInfo(ushort roomID, string roomPassword)
    {
    }

    /// <summary>Tells the player that he was put out of a room.</summary>
    public void KickedRoomOut()
    {
    }

    /// <summary>Sets whether invitations are refused (not 0).</summary>
    public void reject(int a)
    {
    }
}
