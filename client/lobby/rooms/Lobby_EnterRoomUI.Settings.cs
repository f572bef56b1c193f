using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// The settings of the room. Only the host can change them, and changes are displayed when the server has answered.
public partial class Lobby_EnterRoomUI
{
    /// <summary>The first choice for the number of dummies in a practice room.</summary>
    const int FewDummies = 1;

    // Indexes in captainButton. Each "on" is followed by its "off".
    const int AutoFire = 0, LateJoining = 2, MapChoice = 4;

    /// <summary>The shared width of the auto fire buttons.</summary>
    const float AutoFireWidth = 260;

    /// <summary>The lists of modes for normal channels and for clan channels.</summary>
    public SceneObject[] uiGameModeType = [];
    public DropDown uiGameType = null!;

    /// <summary>Each entry contains the value for the server.</summary>
    public DropdownEx uiClanGameType = null!;
    public DropdownEx uiClanModeCondition = null!;

    /// <summary>The settings of all rooms except practice rooms.</summary>
    public SceneObject normalModeObj = null!;

    /// <summary>The settings of practice rooms.</summary>
    public SceneObject PracticeModeObj = null!;
    public GameRoom_Mode PracticeGameModeObj = null!;

    /// <summary>The settings for each mode, by its number. Most modes aren't available in rooms.</summary>
    [Optional] public GameRoom_Mode?[] gameModeOption = [];
    public Text mapNameText = null!;
    public Image mapImage = null!;
    public Text missionText = null!;

    /// <summary>The headings of the teams.</summary>
    public SceneObject teamBG = null!;

    /// <summary>The heading in modes without teams.</summary>
    public SceneObject noTeams = null!;

    /// <summary>The displayed map, a <see cref="MAP_INDEX"/>.</summary>
    [NotStored] public byte selectMap;

    /// <summary>The displayed mode.</summary>
    [NotStored] public EGameModeType modeNum;

    public bool IsPractice => modeNum == EGameModeType.MODETYPE_TRAINING;

    bool HasTeams => modeNum.HasTeams();

    bool IsForSnipers => modeNum.Info().IsForSnipers;

    bool IsClanMatch => Util.IsClanGameModeType(modeNum);

    /// <summary>The server expects that clan matches and rooms with spectators keep this setting.</summary>
    bool CanChangeLateJoining => host && !IsClanMatch && !Room.observer;

    static bool IsRankChannel => Util.GetGameChannelType() == CHANNEL_TYPE.CT_RANK_CHANNEL;

    /// <summary>Shows all settings of the room, and which ones the player can change.</summary>
    void ShowSettings()
    {
        PlaceSlots();
        GameModeOptionSettion();
        ModeMissionTextSet();
        captainButton[MapChoice].Interactable = host && modeNum != EGameModeType.MODETYPE_EVENT;
        ShowChoice(AutoFire, Room.autoFire, host && !IsClanMatch);
        ShowChoice(LateJoining, Room.intrude, CanChangeLateJoining);
        // There is no auto fire with sniper rifles. The rank channel, which is for beginners, always has it.
        captainButton[AutoFire].Owner.SetActive(!IsForSnipers || IsRankChannel);
        captainButton[AutoFire + 1].Owner.SetActive(!IsRankChannel);
        var choices = captainButton[AutoFire..(AutoFire + 2)].Where(b => b.Owner.Active).ToArray();
        foreach (var choice in choices)
            choice.Rect.Width = AutoFireWidth / choices.Length;

        ShowChanges();
    }

    void ShowChoice(int on, bool isOn, bool canChange)
    {
        captainButton[on].IsSelected = isOn;
        captainButton[on + 1].IsSelected = !isOn;
        captainButton[on].Interactable = captainButton[on + 1].Interactable = canChange;
    }

    /// <summary>Shows the settings of the room's mode.</summary>
    void GameModeOptionSettion()
    {
        normalModeObj.SetActive(!IsPractice);
        PracticeModeObj.SetActive(IsPractice);
        uiGameModeType[0].SetActive(!Util.IsClanChannelType());
        uiGameModeType[1].SetActive(Util.IsClanChannelType());
        uiGameType.Interactable = uiClanGameType.Interactable = host;
        uiGameType.SetWithoutNotify(Array.IndexOf(GameModes.ForRooms, modeNum));
        uiClanGameType.Select_byExtraValue((byte)modeNum, bNotify: false);
        for (var i = 0; i < gameModeOption.Length; i++)
            gameModeOption[i]?.Owner.SetActive(i == (int)modeNum);

        teamBG.SetActive(HasTeams);
        noTeams.SetActive(!HasTeams);
        ShowGoal(Room.teamswap, Room.condition);
    }

    void ShowGoal(bool teamSwap, byte condition)
    {
        var settings = IsPractice ? PracticeGameModeObj : gameModeOption.ElementAtOrDefault((int)modeNum);
        settings?.Init(host, modeNum, teamSwap, condition);
        uiClanModeCondition.Select_byExtraValue(condition, bNotify: false);
    }

    /// <param name="item">The entry of the open list.</param>
    public void OnClick_ModeChange(SceneObject item)
    {
        var mode = GameModes.ForRooms[item.Transform.SiblingIndex];
        if (!host || mode == (EGameModeType)Room.room_type)
            return;

        // There is no auto fire with sniper rifles. In spite of its name, this message turns it off.
        if (mode.Info().IsForSnipers)
            Send(KX_CHANGETHIRDVIEW_REQ, false);

        Send(KX_CHANGEGAMETYPE_REQ, (byte)mode);
    }

    /// <param name="item">The entry of the open list.</param>
    public void OnClick_ModeConditionChange(SceneObject item) => ChangeCondition(item.Transform.SiblingIndex);

    void ChangeCondition(int entry)
    {
        if (host)
            Send(KX_CHANGEVICTORYCONDITION_REQ, WinConditions.SwitchCondition(modeNum, entry, clientConvert: false));
    }

    /// <param name="item">The entry of the open list. The first one turns the team swap on.</param>
    public void OnClick_ModeOptionChange(SceneObject item) =>
        Send(KX_CHANGETEAMSWAP_REQ, item.Transform.SiblingIndex == 0);

    public void OnClick_ModeChange_Clan() => SendChosen(KX_CHANGEGAMETYPE_REQ, uiClanGameType);

    public void OnClick_ModeConditionChange_Clan() => SendChosen(KX_CHANGEVICTORYCONDITION_REQ, uiClanModeCondition);

    void SendChosen(GameServer_Client_ProtocolList_Expansion id, DropdownEx list)
    {
        if (host && list.GetSelectedExtraValue() is { } value)
            Send(id, (byte)value);
    }

    /// <summary>Turns auto fire on or off.</summary>
    public void OnClick_Third(bool on)
    {
        if (!IsClanMatch && !IsForSnipers)
            Send(KX_CHANGETHIRDVIEW_REQ, on);
    }

    /// <summary>Turns late joining on or off.</summary>
    public void OnClick_Intrude(bool on)
    {
        if (CanChangeLateJoining)
            Send(KX_CHANGEINTRUDE_REQ, on);
    }

    public void OnClick_MapChange() =>
        Screens.Open<Popup_SelectMapUI>()?.Init(this, Room.map);

    public void MapChange_REQ(MAP_INDEX map) =>
        GameNet.TCP?.Send(GameServer_Client_ProtocolList.KX_CHANGEGAMEMAP_REQ, p => p.Write((byte)map));

    static void Send(GameServer_Client_ProtocolList_Expansion id, byte value) =>
        GameNet.TCP?.Send(id, p => p.Write(value));

    static void Send(GameServer_Client_ProtocolList_Expansion id, bool value) =>
        GameNet.TCP?.Send(id, p => p.Write(value));

    /// <summary>Called when the mode has changed.</summary>
    public void ModeChange_ACK(byte mode)
    {
        modeNum = (EGameModeType)mode;
        ShowSettings();
        if (host)
        {
            FixMap();
            return;
        }

        // The player's weapons may not be allowed in the sniper mode.
        if (IsForSnipers)
            LobbyTopUI.StatusChange(StatusType.None);
    }

    /// <summary>
    /// Changes the map if it isn't available in the mode. The event mode always has the same map. RoomDataSet also
    /// calls this for players who aren't the host, but the server ignores their requests.
    /// </summary>
    void FixMap()
    {
        if (modeNum == EGameModeType.MODETYPE_EVENT && host)
            MapChange_REQ(MapRules.EventMap);
        else if (MapRules.MustReplace(modeNum, (MAP_INDEX)Room.map))
            MapChange_REQ(MAP_INDEX.MAP_DESERTCAMP);
    }

    public void ModeConditionChange_ACK(byte condition) => ShowGoal(Room.teamswap, condition);

    public void ModeOptionChange_ACK(bool swap) => ShowGoal(swap, Room.condition);

    public void Change_Room_ThirdOption(bool on)
    {
        Room.autoFire = on || IsRankChannel;
        ShowSettings();
    }

    public void Change_Room_IntrudeOption(bool on)
    {
        Room.intrude = on;
        ShowSettings();
    }

    /// <summary>Shows the map of the room. A room without one gets the default map.</summary>
    void MapStateSetting(byte map)
    {
        if (map == 0)
            MapChange_REQ(MAP_INDEX.MAP_DESERTCAMP);
        else
            MapChange_Notice(map);
    }

    /// <summary>Called when the map has changed.</summary>
    public void MapChange_Notice(byte map)
    {
        Room.map = selectMap = map;
        mapImage.Sprite = GetImage(map, "MapImage", size: 0);
        MapNameChange();
        ModeMissionTextSet();
    }

    public override void OnLanguageChanged()
    {
        if (!Owner.IsShown)
            return;

        MapNameChange();
        ModeMissionTextSet();
        // These lists fill in their entries when they are shown.
        normalModeObj.SetActive(false);
        GameModeOptionSettion();
    }

    /// <summary>Shows the name of the map in the current language.</summary>
    public void MapNameChange() => mapNameText.Value = MapNames.Of(selectMap);

    /// <summary>Shows the goal in the current language.</summary>
    public void ModeMissionTextSet()
    {
        var goal = GoalTexts.Of(modeNum, selectMap);
        missionText.Value = goal == 0 ? "" : GetLanguageText(goal);
    }
}
