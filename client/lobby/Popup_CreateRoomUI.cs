namespace Ironveil.Client;

/// <summary>Makes a room.</summary>
[Later]
public class Popup_CreateRoomUI : UIBase
{
    public InputField room_name = null!;
    public InputField room_Password = null!;

    /// <summary>Behind the password: of a private room, of a public one.</summary>
    public SceneObject[] passwordBG_Objs = [];
    public Image passwordLine = null!;
    public Toggle intrude_Toggle = null!;

    // Each for normal channels, and for clan channels.
    public SceneObject[] uiGameModeType = [];
    public SceneObject[] maxCountSlot = [];
    public Button[] norGameTypeBtn = [];
    public Text[] norGameTypeText = [];
    public Button[] norGameMaxCountBtn = [];
    public Text[] norGameMaxCountText = [];
    public Button norGameMaxCountBtn16 = null!;
    public Button[] clanGameTypeBtn = [];
    public Button[] clanGameMaxCountBtn = [];
    public Button[] clane_Max_count_Btn = [];
    [Optional] public ToggleGroupEx? uiClanGameType;

    /// <summary>
    /// Private, none, team swap, third view, in-game view, late joining, tracers, auto fire, spectators.
    /// </summary>
    public ButtonSetting?[] buttonSetting = [];
    [NotStored] public bool isClanChannelCheck;

    /// <summary>The room shall have places for spectators.</summary>
    [NotStored] public bool isObserver;

    /// <summary>An <see cref="EGameModeType"/>.</summary>
    public byte room_type { get; set; }
    public byte max_count { get; set; }
    public bool autoFire { get; set; }
    public bool ingameview_status { get; set; }
    public bool private_status { get; set; }
    public string room_password { get; set; } = "";
    public byte room_titleColorIndex { get; set; }
    public string room_spectator_password { get; set; } = "";
    public bool intrude { get; set; }
    public bool team_swap { get; set; }

    public void OnClick_GameType(int num)
    {
    }

    public void OnClick_GameMaxCount(int num)
    {
    }

    public void OnClick_PublicORPrivate(bool check)
    {
    }

    public void OnClick_Team_Swap(bool check)
    {
    }

    public void OnClick_AutoFireOnOff(bool check)
    {
    }

    public void OnClick_AutoFire(bool check)
    {
    }

    public void OnClick_Ingameview(bool check)
    {
    }

    public void OnClick_Intrude(bool check)
    {
    }

    public void OnClick_Tracer_Effect(bool check)
    {
    }

    public void OnClick_OBserver(bool check)
    {
    }

    public void OnClick_Third(bool check)
    {
    }

    public void OnToggle_GameType_Clan(int gameModeType)
    {
    }

    public void OnToggle_MaxUser_Clan(int maxUserCount)
    {
    }

    public void OnClick_CreateRoom()
    {
    }

    public void OnClick_Close()
    {
    }

    /// <summary>The room is there.</summary>
    public void CloseUI() => OnClose();
}
