namespace Ironveil.Client;

/// <summary>The room before a match: who sits where, what is played, and the way into the match.</summary>
[Later]
public partial class Lobby_EnterRoomUI : UIBase
{
    /// <summary>Heights of the slots 12 to 15.</summary>
    public float[] ObserverSlotYPosOriginal = [-307, -307, -385, -385];

    /// <summary>Their heights in a room with spectators.</summary>
    public float[] ObserverSlotYPos = [-343, -343, -421, -421];
    public float Original_TeamBG_Height = 610;
    public float Observer_TeamBG_Height = 650;

    /// <summary>The 16 places; a member's row lies in the one that its pos names.</summary>
    public SceneObject[] slotList = [];
    public SceneObject playerSlotObj = null!;
    public SceneObject ObserverBack = null!;
    public SceneObject teamBG = null!;

    /// <summary>
    /// By role: start, ready, a host's thing, no longer ready, what shows to the host and during a match, and last what
    /// shows to the host and before a match. All others are the host's.
    /// </summary>
    public SceneObject[] captainOnOffObj = [];

    /// <summary>Only the host's: auto fire on and off, late joining on and off, and one for practice too.</summary>
    public Button[] captainButton = [];

    /// <summary>Captions: auto fire on and off, late joining on and off.</summary>
    public Text[] colorChangeText = [];

    /// <summary>What shows in normal channels, and in clan channels.</summary>
    public SceneObject[] uiGameModeType = [];
    public SceneObject normalModeObj = null!;
    public SceneObject clanModeObj = null!;
    public SceneObject PracticeModeObj = null!;
    public SceneObject PracticeGameModeObj = null!;

    [NotStored] public string selectuser_nick = "";

    /// <summary>0 for nobody.</summary>
    [NotStored] public ushort selectuser_id;

    /// <summary>The player is the room's host.</summary>
    [NotStored] public bool host;
    [NotStored] public ushort my_id;
    [NotStored] public GameRoomData? gameRoomData;
    [NotStored] public LobbyUserData? lobbyUserData;

    /// <summary>Every row ever made; hidden ones are used again.</summary>
    [NotStored] public List<PlayerSlotData> slotObjs = [];

    /// <summary>The player's own row.</summary>
    [NotStored] public PlayerSlotData? mySlot;
    [NotStored] public SlotOption[] slotOptions = [];
    [NotStored] public GameResultInfoSetting gameResultInfo;

    /// <summary>A match of the room ended without the player.</summary>
    [NotStored] public bool gameEndCheck;
    [NotStored] public bool renewalUserDataCheck;

    /// <summary>The room that opens is for practice.</summary>
    [NotStored] public bool practiceStart;

    /// <summary>The player was put out: closing says so.</summary>
    public bool isKicked { get; set; }

    /// <summary>Closes all places.</summary>
    public void SlotOptionReset()
    {
    }

    /// <summary>A member came in.</summary>
    public void AddUserData(KX_GAMEROOM_USERINFO user)
    {
    }

    /// <summary>A member left.</summary>
    public void UserDataObj_Off(ushort id)
    {
    }

    /// <summary>Shows a member's record anew.</summary>
    public void UserData_Change(KX_GAMEROOM_USERINFO user)
    {
    }

    /// <summary>The room has another host.</summary>
    public void ChangeCaptain_Notice(ushort id, bool flag)
    {
    }

    public void Change_RoomUserNick(ushort id, string nick)
    {
    }

    public void Change_RoomUserNickColor(ushort id, string code)
    {
    }

    public void UserData_ClanChange(string nick, string clan)
    {
    }

    public void UserClan_Join(string nick, string clan)
    {
    }

    public void UserClan_Close(string nick)
    {
    }

    /// <summary>Lays the room out anew; the match of the room has ended.</summary>
    public void RoomDataSetting(bool gameEnd)
    {
    }

    /// <summary>The player rose in rank: shows it, or keeps it until another message is gone.</summary>
    public void ResultSetting_Rank(int before, int after)
    {
    }

    /// <summary>The match brought supply keys: shows it, or keeps it until another message is gone.</summary>
    public void ResultSetting_SupplyKey(int keys)
    {
    }

    public void MyTitleOREmblemChange(LobbyUserData user)
    {
    }

    public void GameServer_LeaveRoom_Req()
    {
    }

    public void EndClientLoading_Req()
    {
    }
}
