using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

/// <summary>Creates a room. The choices depend on the channel; the host can change most of them later.</summary>
public class Popup_CreateRoomUI : UIBase
{
    const int FailedText = 1961;
    const int NoNameText = 1962;
    const int NoPasswordText = 1975;
    const int AlwaysAutoFireText = 1618;

    // Indexes in buttonSetting.
    const int Privacy = 0, TeamSwap = 2, IngameView = 4, LateJoining = 5, AutoFire = 7, Spectators = 8;

    /// <summary>The number of players for each button, in normal channels.</summary>
    static readonly byte[] Counts = [2, 4, 8, 10, 12, 16];

    /// <summary>The number of players for each button, in clan channels.</summary>
    static readonly byte[] ClanCounts = [4, 8, 16];

    /// <summary>Indexes in <see cref="Counts"/>.</summary>
    const int TenPlayers = 3, TwelvePlayers = 4;

    public InputField room_name = null!;
    public InputField room_Password = null!;

    /// <summary>The hints about the mode: first for normal channels, then for clan channels.</summary>
    public SceneObject[] uiGameModeType = [];

    /// <summary>The buttons for the number of players: first in normal channels, then in clan channels.</summary>
    public SceneObject[] maxCountSlot = [];

    /// <summary>The switch for auto fire in normal channels, then the only choice in clan channels.</summary>
    public SceneObject[] autoFireSlot = [];

    public Button[] norGameMaxCountBtn = [];

    /// <summary>Replaces the other buttons if only one number of players is possible.</summary>
    public Button norGameMaxCountBtn16 = null!;
    public Button[] clane_Max_count_Btn = [];

    /// <summary>
    /// Public or private, unused, team swap, unused, in-game view, late joining, unused, auto fire, spectators.
    /// </summary>
    public ButtonSetting?[] buttonSetting = [];

    /// <summary>Whether the channel is for clans.</summary>
    bool isClanChannelCheck;

    /// <summary>Whether the room has slots for spectators.</summary>
    [NotStored] public bool isObserver;

    /// <summary>An <see cref="EGameModeType"/>.</summary>
    public byte room_type { get; set; }
    public byte max_count { get; set; }
    public bool autoFire { get; set; }

    /// <summary>Sent to the server, but has no effect in this game.</summary>
    public bool ingameview_status { get; set; }
    public bool private_status { get; set; }
    public bool intrude { get; set; }
    public bool team_swap { get; set; }

    static UIManager Screens => UIManager.instance;

    static bool IsRankChannel => Util.GetGameChannelType() == CHANNEL_TYPE.CT_RANK_CHANNEL;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        isObserver = false;
        ChannelCheck();
        InitGameMode();
        room_name.Suggest(UIUtil.GetRandomRoomNameMessage());
    }

    void ChannelCheck()
    {
        isClanChannelCheck = Util.IsClanChannelType();
        foreach (var parts in new[] { uiGameModeType, maxCountSlot, autoFireSlot })
        {
            parts[0].SetActive(!isClanChannelCheck);
            parts[1].SetActive(isClanChannelCheck);
        }
    }

    void InitGameMode()
    {
        autoFire = true;
        intrude = !isClanChannelCheck;
        OnClick_GameType((int)(isClanChannelCheck ? EGameModeType.MODETYPE_CLAN : EGameModeType.MODETYPE_TEAMSLAYER));
        OnClick_GameMaxCount(isClanChannelCheck ? GameModes.MaxRoomSize : TenPlayers);
        OnClick_PublicORPrivate(false);
        OnClick_Team_Swap(false);
        OnClick_AutoFire(true);
        OnClick_Ingameview(true);
        OnClick_Intrude(!isClanChannelCheck);
        OnClick_OBserver(false);
    }

    /// <summary>
    /// Sets the mode. The popup has no buttons for it, so players always get the one from <see cref="InitGameMode"/>.
    /// Scripts for ./drive also choose others.
    /// </summary>
    /// <param name="num">An <see cref="EGameModeType"/>.</param>
    public void OnClick_GameType(int num)
    {
        var mode = (EGameModeType)num;
        // Before the mode is set, because auto fire can't be changed in a sniper match.
        if (mode.Info().IsForSnipers)
            OnClick_AutoFire(false);

        room_type = (byte)num;
        if (mode == EGameModeType.MODETYPE_TRAINING)
            OnClick_Intrude(false);

        var isSurvival = mode == EGameModeType.MODETYPE_SURVIVOR;
        norGameMaxCountBtn16.Owner.SetActive(isSurvival);
        foreach (var count in norGameMaxCountBtn)
            count.Owner.SetActive(!isSurvival);

        if (isSurvival)
            max_count = GameModes.MaxRoomSize;
    }

    /// <param name="num">For clan matches the number of players, otherwise the index of the button.</param>
    public void OnClick_GameMaxCount(int num)
    {
        if (isObserver)
            return;

        if (Util.IsClanGameModeType(room_type))
        {
            max_count = (byte)num;
            Mark(clane_Max_count_Btn, Math.Max(0, Array.IndexOf(ClanCounts, max_count)));
            return;
        }

        if (num < Counts.Length)
            max_count = Counts[num];

        Mark(norGameMaxCountBtn, num);
    }

    static void Mark(Button[] buttons, int selected)
    {
        for (var i = 0; i < buttons.Length; i++)
            buttons[i].IsSelected = i == selected;
    }

    void Show(int setting, bool isOn) => buttonSetting[setting]!.Show(isOn);

    /// <param name="check">Whether the room is private.</param>
    public void OnClick_PublicORPrivate(bool check)
    {
        private_status = check;
        // The switch is on for a public room.
        Show(Privacy, !check);
        room_Password.Interactable = check;
        if (check)
            room_Password.Activate();
        else
            room_Password.Text = "";
    }

    public void OnClick_Team_Swap(bool check)
    {
        team_swap = check;
        Show(TeamSwap, check);
    }

    public void OnClick_Ingameview(bool check)
    {
        ingameview_status = check;
        Show(IngameView, check);
    }

    public void OnClick_AutoFireOnOff(bool check)
    {
        if (IsRankChannel)
            Screens.OpenTextUI(Texts.Notice, AlwaysAutoFireText);

        OnClick_AutoFire(check);
    }

    void OnClick_AutoFire(bool check)
    {
        if (IsRankChannel)
            check = true;
        else if (((EGameModeType)room_type).Info().IsForSnipers)
            return;

        // In clan matches, auto fire stays on. autoFireSlot shows that instead of the switch, which is off.
        var isClan = Util.IsClanGameModeType(room_type);
        if (!isClan)
            autoFire = check;

        Show(AutoFire, check && !isClan);
    }

    public void OnClick_Intrude(bool check)
    {
        if ((EGameModeType)room_type == EGameModeType.MODETYPE_TRAINING || Util.IsClanGameModeType(room_type))
        {
            // The switch is off, and the value stays. In clan matches it is false since InitGameMode. Practice rooms
            // are not created here, but by Lobby_WaitingRoomUI.
            Show(LateJoining, false);
        }
        else if (!isObserver)
        {
            intrude = check;
            Show(LateJoining, check);
        }
    }

    /// <summary>A room with spectators has all slots and no late joining.</summary>
    public void OnClick_OBserver(bool check)
    {
        if (check && !isObserver)
        {
            // Late joining and the number of players can't be changed once isObserver is set, so set them first.
            OnClick_Intrude(false);
            // Twelve players and four spectators. The room is created with all sixteen slots.
            OnClick_GameMaxCount(Util.IsClanGameModeType(room_type) ? GameModes.MaxRoomSize : TwelvePlayers);
            OnClick_AutoFire(true);
        }

        isObserver = check;
        Show(Spectators, check);
        foreach (var countButton in norGameMaxCountBtn.Concat(clane_Max_count_Btn))
            countButton.Interactable = !check;

        var lateJoining = buttonSetting[LateJoining]!;
        lateJoining.PublicBtn.Interactable = !check;
        lateJoining.PrivateBtn.Interactable = !check;
    }

    public void OnClick_CreateRoom()
    {
        const int cantEnter = 2319, onlyForClans = 1600;
        if (UserInfo.instance.myStats.lobbyuserData.hasLostClan)
        {
            Screens.OpenTextUI(cantEnter, onlyForClans);
            return;
        }

        if (string.IsNullOrWhiteSpace(room_name.Text))
        {
            Screens.OpenTextUI(FailedText, NoNameText);
            return;
        }

        if (private_status && room_Password.Text.Length == 0)
        {
            Screens.OpenTextUI(FailedText, NoPasswordText);
            return;
        }

        if (!Screens.WaitFor(RequestKind.Room))
            return;

        if (isObserver)
            max_count = GameModes.MaxRoomSize;

        GameNet.TCP?.Send(KX_CREATEROOM_REQ, p =>
        {
            const byte room_titleColorIndex = 0;
            const string room_spectator_password = "";
            p.Write(room_type);
            p.Write(room_name.Text);
            p.Write(max_count);
            p.Write(autoFire);
            p.Write(ingameview_status);
            p.Write(private_status);
            p.Write(room_Password.Text);
            p.Write(room_titleColorIndex);
            p.Write(isObserver);
            p.Write(room_spectator_password);
            p.Write(intrude);
            p.Write(team_swap);
        });
        UserInfo.instance.myStats.gameRoomData.max_user_count = max_count;
    }

    public void OnClick_Close() => OnClose();

    public override void OnClose()
    {
        Screens.StopWaiting();
        base.OnClose();
    }

    /// <summary>Called when the room was created.</summary>
    public void CloseUI() => OnClose();
}
