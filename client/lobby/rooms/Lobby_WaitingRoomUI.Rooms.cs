namespace Ironveil.Client;

// The list of rooms. It is updated by server messages even while the page is closed.
public partial class Lobby_WaitingRoomUI
{
    /// <summary>The name of practice rooms, which are not listed.</summary>
    const string PracticeRoom = "Tutorial_Rractice_GameRoom";

    /// <summary>The template of a row.</summary>
    public WaitingRoomOBJ waitingRoomOBJ = null!;
    public Transform roomListParentTrans = null!;

    /// <summary>Shown while there are no rooms.</summary>
    public SceneObject noRooms = null!;

    [NotStored] public Dictionary<ushort, Room_Info> Room_Dictionary = [];

    /// <summary>Every row that was created; hidden ones are reused.</summary>
    [NotStored] public List<WaitingRoomOBJ> roomList = [];

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    /// <summary>
    /// Adds or replaces a room, and moves it to the end. If a filter is set, <see cref="AfterFrame"/> then sorts all
    /// rooms.
    /// </summary>
    public void Add_Room_Dictionary(Room_Info room)
    {
        if (room.room_name == PracticeRoom)
            return;

        Store(room);
        while (FindRow(room.room_id) is { } old)
            Hide(old);

        var row = roomList.Find(r => !r.Owner.Active) ?? MakeRow();
        row.Transform.SetAsLastSibling();
        row.Owner.SetActive(true);
        row.Init(room, User.my_channel);
        if (selectRoomObj is not null && SelectRoomInfo.room_id == room.room_id)
            Select(row);

        isUnsorted = true;
    }

    /// <summary>Stores the server's data about a room, in which the player may be.</summary>
    void Store(Room_Info room)
    {
        Room_Dictionary[room.room_id] = room;
        if (room.room_id == Room.room_id)
            Room.Take(room);
    }

    WaitingRoomOBJ MakeRow()
    {
        var row = SceneObject.Copy(waitingRoomOBJ, roomListParentTrans);
        roomList.Add(row);
        return row;
    }

    WaitingRoomOBJ? FindRow(ushort room_id)
    {
        foreach (var row in roomList)
        {
            if (row.info.room_id == room_id && row.Owner.Active)
                return row;
        }

        return null;
    }

    static void Hide(WaitingRoomOBJ row)
    {
        row.Owner.SetActive(false);
        row.Mark(false);
        row.Reset();
    }

    public void Delete_Room_Dictionary(ushort room_id)
    {
        if (!Room_Dictionary.Remove(room_id) || FindRow(room_id) is not { } row)
            return;

        if (row == selectRoomObj)
            Select(null);

        Hide(row);
        isUnsorted = true;
    }

    public void Change_RoomUserCount_Dictaionary(byte count, ushort room_id)
    {
        if (Change(room_id, (ref Room_Info room) => room.currentuser_count = count) is not { } row)
            return;

        row.ShowCount();
        row.RoomOnOffCheck(resetCheck: false);
    }

    public void Change_RoomLeader_Dictaionary(string leaderName, ushort room_id)
    {
        if (Change(room_id, (ref Room_Info room) => room.captain = leaderName) is { } row)
            row.LeaderText.Value = leaderName;
    }

    public void Change_RoomAutoFire_Dictaionary(bool useAutoFire, ushort room_id) =>
        Change(room_id, (ref Room_Info room) => room.autoFire = useAutoFire)?.ShowAutoFire();

    delegate void RoomChange(ref Room_Info room);

    /// <summary>
    /// Changes a room in the table, in the selection and in its row, which is returned. Does nothing if the room
    /// isn't listed.
    /// </summary>
    WaitingRoomOBJ? Change(ushort room_id, RoomChange change)
    {
        if (Room_Dictionary.TryGetValue(room_id, out var room))
        {
            change(ref room);
            Store(room);
        }

        if (FindRow(room_id) is not { } row)
            return null;

        change(ref row.info);
        if (row == selectRoomObj)
            change(ref SelectRoomInfo);

        return row;
    }

    public void ChangeRoomType_Notice(ushort room_id, byte type)
    {
        if (Change(room_id, (ref Room_Info room) => room.game_type = type) is not { } row)
            return;

        row.ModeText.Value = row.GetGameTypeName(type);
        row.RoomOnOffCheck(resetCheck: false);
        isUnsorted = true;
    }

    public void ChangeIntrude_Notice(ushort room_id, bool intrude)
    {
        if (Change(room_id, (ref Room_Info room) => room.room_intrude = intrude) is not { } row)
            return;

        row.ChangeIntrude(intrude);
        row.RoomOnOffCheck(resetCheck: false);
        isUnsorted = true;
    }

    public void ChangeTeamSwap_Notice(ushort room_id, bool team_swap) =>
        Change(room_id, (ref Room_Info room) => room.room_teamswap = team_swap);

    /// <summary>A room whose state has changed moves to the end of the list, except during the tutorial.</summary>
    public void ChangeRoomStatus_Notice(ushort room_id, byte status)
    {
        if (Change(room_id, (ref Room_Info room) => room.room_status = status) is not { } row)
            return;

        if (!Tutorial.IsTutorial())
        {
            Add_Room_Dictionary(row.info);
            return;
        }

        row.StateText.Value = row.GetGameStateText(status);
        row.RoomOnOffCheck(resetCheck: false);
    }

    /// <summary>Hides and clears all rows.</summary>
    public void RoomListObjOff()
    {
        foreach (var row in roomList.Where(r => r.Owner.Active))
            Hide(row);
    }

    public override void OnLanguageChanged()
    {
        if (Owner.IsShown)
            RoomListLanguageChange();
    }

    /// <summary>Updates the texts of all rooms in the current language.</summary>
    public void RoomListLanguageChange()
    {
        foreach (var row in roomList.Where(r => r.Owner.Active))
            row.ChangeLanguage();
    }
}
