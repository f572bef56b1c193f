namespace Ironveil.Client;

/// <summary>The row of a room in the list.</summary>
public class WaitingRoomOBJ : Component
{
    /// <summary>A second click within this time joins the room, in seconds.</summary>
    const double DoubleClick = 1.5;

    const float Faded = 0.5f;
    const int AllowedText = 1970;
    const int RefusedText = 1971;

    static readonly Color AllowedColor = UIBase.GetColorToHexadecima("9AD95F");
    static readonly Color RefusedColor = UIBase.GetColorToHexadecima("FFC24A");

    /// <summary>
    /// Modes that this client can't create, but other clients may. Their names aren't in the language table, so they
    /// are Korean in every language. After the language was changed, <see cref="ChangeLanguage"/>
    /// shows their numbers instead.
    /// </summary>
    static readonly Dictionary<EGameModeType, string> OtherModes = new()
    {
        [EGameModeType.MODETYPE_SINGLE_SNIPERX] = "개인전(스나X)",
        [EGameModeType.MODETYPE_TEAM_SNIPERX] = "팀전(스나X)",
        [EGameModeType.MODETYPE_CLAN_SNIPERX] = "클랜전(스나X)",
        [EGameModeType.MODETYPE_TOURNAMENT_TEAM] = "대회모드",
        [EGameModeType.MODETYPE_CTC] = "CTC",
        [EGameModeType.MODETYPE_OCCUPY] = "점령전",
        [EGameModeType.MODETYPE_MANTOMAN] = "일대일모드",
        [EGameModeType.MODETYPE_CLAN_LADDER] = "클랜 레더전",
        [EGameModeType.MODETYPE_SINGLE_LADDER] = "개인 레더전",
        [EGameModeType.MODETYPE_SNIPER_SECONDARY] = "스나 & 권총 모드",
        [EGameModeType.MODETYPE_CTC2] = "캡틴전(CTC2)",
        [EGameModeType.MODETYPE_ZOMBIE] = "좀비모드",
        [EGameModeType.MODETYPE_PISTOL] = "권총전",
        [EGameModeType.MODETYPE_ZOMBIE2] = "좀비모드2",
        [EGameModeType.MODETYPE_OLYMPIC] = "사격장",
        [EGameModeType.MODETYPE_PIRATE] = "해적",
        [EGameModeType.MODETYPE_SHOTGUN] = "샷건전",
        [EGameModeType.MODETYPE_WATERBOMB] = "물폭탄",
        [EGameModeType.MODETYPE_SINGLE_SNIPER] = "개인 저격전",
        [EGameModeType.MODETYPE_TANK] = "탱크",
        [EGameModeType.MODETYPE_ROBOT] = "로봇",
    };

    public Text LocationText = null!;
    public Text ModeText = null!;
    public Text TitleText = null!;
    public Text LeaderText = null!;
    public Text PersonnelText = null!;
    public Text StateText = null!;
    public Text IntrudeText = null!;

    /// <summary>"ON" if auto fire is allowed.</summary>
    public Text Observer = null!;

    /// <summary>Everything that is dimmed if the room can't be joined.</summary>
    public UiRect facts = null!;

    /// <summary>Hidden while <see cref="roomOutObj"/> is visible.</summary>
    public SceneObject openOnly = null!;

    /// <summary>Shows that the room can't be joined.</summary>
    public SceneObject roomOutObj = null!;
    public SceneObject lockImage = null!;

    /// <summary>The marks for auto fire on and off.</summary>
    public SceneObject[] autoFire = [];

    [NotStored] public Room_Info info = new();

    /// <summary>Whether the row was clicked once. A second click soon after joins the room.</summary>
    [NotStored] public bool clickCheck;

    /// <summary>The game time of that click.</summary>
    [NotStored] public double clickCheckTime;

    // The values used by the filters.
    [NotStored] public FILTER_GAMEMODE gameMode;
    [NotStored] public FILTER_STATE roomState;
    [NotStored] public FILTER_INTRUSION roomIntrusion;

    Button? button;

    Button Button => button ??= Get<Button>()!;

    static Lobby_WaitingRoomUI? List => UIManager.instance.GetUI<Lobby_WaitingRoomUI>(false);

    /// <summary>Names are written by other players, so they must not contain colour tags.</summary>
    protected override void WhenCreated() => TitleText.ReadsTags = LeaderText.ReadsTags = false;

    public void Init(Room_Info room, int channelNum)
    {
        info = room;
        LocationText.Value = $"{Math.Max(channelNum, 1)} - {room.room_id}";
        ModeText.Value = GetGameTypeName(room.game_type);
        // GetGameTypeName only sets this for modes in the filter. For all others, it would keep the mode of the room
        // that this row showed before.
        gameMode = (FILTER_GAMEMODE)room.game_type;
        TitleText.Value = room.room_name;
        LeaderText.Value = room.captain;
        ShowCount();
        StateText.Value = GetGameStateText(room.room_status);
        ChangeIntrude(room.room_intrude);
        ShowAutoFire();
        lockImage.SetActive(room.room_private);
        RoomOnOffCheck(resetCheck: false);
    }

    public void Reset()
    {
        info = new Room_Info();
        clickCheck = false;
        Text[] texts = [LocationText, ModeText, TitleText, LeaderText, PersonnelText, StateText, IntrudeText];
        foreach (var text in texts)
            text.Value = "";

        lockImage.SetActive(false);
        ShowAutoFire();
        foreach (var mark in autoFire)
            mark.SetActive(false);

        RoomOnOffCheck(resetCheck: true);
    }

    public void ShowCount() => PersonnelText.Value = $"{info.currentuser_count} / {info.maxuser_count}";

    public void ShowAutoFire()
    {
        Observer.Value = info.autoFire ? "ON" : "OFF";
        for (var i = 0; i < autoFire.Length; i++)
            autoFire[i].SetActive(i == (info.autoFire ? 0 : 1));
    }

    /// <summary>Dims the row if the room can't be joined, and restores it otherwise.</summary>
    /// <param name="resetCheck">Whether to restore the row even if the room can't be joined.</param>
    public void RoomOnOffCheck(bool resetCheck)
    {
        var isClosed = !resetCheck && IsClosed;
        if (roomOutObj.Active == isClosed)
            return;

        roomOutObj.SetActive(isClosed);
        openOnly.SetActive(!isClosed);
        facts.Opacity = isClosed ? Faded : 1;
        Button.Interactable = !isClosed;
    }

    bool IsClosed => info.currentuser_count == info.maxuser_count || (GameRoom_Status)info.room_status switch
    {
        GameRoom_Status.LOADINGROOM_STATUS => true,
        GameRoom_Status.GAMINGROOM_STATUS =>
            !info.room_intrude || info.game_type == (byte)EGameModeType.MODETYPE_TRAINING,
        _ => false,
    };

    /// <summary>The name of a mode. Also stores the value for the filter, unless the filter lacks this mode.</summary>
    public string GetGameTypeName(byte type)
    {
        var mode = (EGameModeType)type;
        var isInFilter = mode.Info().Name != 0 && mode != EGameModeType.MODETYPE_CLAN;
        if (isInFilter)
            gameMode = (FILTER_GAMEMODE)type;

        return NameOf(mode);
    }

    /// <summary>Empty for a mode without a name.</summary>
    public static string NameOf(EGameModeType mode)
    {
        var caption = mode.Info().Name;
        return caption != 0 ? TLanguageManager.GetText(caption) : OtherModes.GetValueOrDefault(mode, "");
    }

    /// <summary>
    /// The text for the state of the room. Also stores the value for the filter, and sets the colour.
    /// </summary>
    public string GetGameStateText(byte status)
    {
        var (state, caption) = (GameRoom_Status)status switch
        {
            GameRoom_Status.WAITROOM_STATUS => (FILTER_STATE.WAITING, 1972),
            GameRoom_Status.LOADINGROOM_STATUS => (FILTER_STATE.LOADING, 1973),
            GameRoom_Status.GAMINGROOM_STATUS => (FILTER_STATE.PLAYING, 1974),
            _ => (roomState, 0),
        };
        roomState = state;
        StateText.Color = state == FILTER_STATE.WAITING ? AllowedColor : Color.White;
        return caption == 0 ? "??????" : TLanguageManager.GetText(caption);
    }

    public void ChangeIntrude(bool intrude)
    {
        info.room_intrude = intrude;
        roomIntrusion = intrude ? FILTER_INTRUSION.POSSIBLE : FILTER_INTRUSION.IMPOSSIBLE;
        IntrudeText.Value = TLanguageManager.GetText(intrude ? AllowedText : RefusedText);
        IntrudeText.Color = intrude ? AllowedColor : RefusedColor;
    }

    /// <summary>Updates the texts in the current language.</summary>
    public void ChangeLanguage()
    {
        ChangeIntrude(info.room_intrude);
        // OtherModes have no translation, so their number is shown.
        var caption = GetGameTypeName(info.game_type);
        ModeText.Value = caption.Length == 0 || OtherModes.ContainsKey((EGameModeType)info.game_type)
            ? $"error: {info.game_type}"
            : caption;
        StateText.Value = GetGameStateText(info.room_status);
        RoomOnOffCheck(resetCheck: false);
    }

    public void Mark(bool isSelected) => Button.IsSelected = isSelected;

    public void OnClick_Select()
    {
        if (List is not { } list)
            return;

        list.Select(this);
        // A second click that comes too late joins nothing, and the one after it counts as a first click again.
        var isSecond = clickCheck;
        clickCheck = !isSecond;
        if (isSecond && Clock.Now - clickCheckTime <= DoubleClick)
            list.RoomPrivateCheck();

        clickCheckTime = Clock.Now;
    }
}
