namespace Ironveil.Client;

/// <summary>An invitation to a room. It closes when its time runs out.</summary>
public sealed class Popup_InviteMessageUI : UnrequestedPopup
{
    /// <summary>The time to read the details and decide, in seconds.</summary>
    public const float ReadingTime = 10;

    const int InviterText = 1967;
    const int AllowedText = 1942, RefusedText = 1943;

    public Image mapImage = null!;
    public Text mapTypeText = null!;
    public Text inviteIdText = null!;
    public Text inviteMessageText = null!;
    public Text gameTypeText = null!;
    public Text conditionText = null!;
    public Text intrudeText = null!;
    public Image timeGauge = null!;
    public float timeMax = ReadingTime;

    [NotStored] public Lobby_WaitingRoomUI? waitingRoomUI;
    [NotStored] public ushort roomID;
    [NotStored] public string roomPassword = "";

    /// <summary>In seconds.</summary>
    [NotStored] public float timeRemaining;

    public void MessageSetting(ushort id, string nickName, byte gameType, byte victoryCondition,
        byte mapType, bool intrude, string Password, string inviteMessage, Lobby_WaitingRoomUI _waitingRoomUI,
        float _timeRemaining)
    {
        // A player in a room gets no invitations. The caller has already opened the popup, but without a new time it
        // closes by itself, usually in the next frame.
        if (UIManager.instance.nowUI.LastOrDefault() == eUItype.Lobby_EnterRoomUI)
            return;

        waitingRoomUI = _waitingRoomUI;
        roomID = id;
        roomPassword = Password;
        timeRemaining = _timeRemaining;
        ShowQuestion();
        if (GetImage(mapType, "MapImage", size: 0) is { } picture)
        {
            mapImage.Sprite = picture;
            mapTypeText.Value = MapNames.Of(mapType);
        }

        inviteIdText.Value = UIUtil.GetLanguageText(InviterText, PlayerText.OneLine(nickName));
        inviteMessageText.Value = PlayerText.OneLine(inviteMessage);
        gameTypeText.Value = GetGameType(gameType);
        conditionText.Value = GetCondition(victoryCondition, gameType);
        intrudeText.Value = GetLanguageText(intrude ? AllowedText : RefusedText);
        timeGauge.FillAmount = 1;
    }

    public static string GetGameType(byte gameType)
    {
        const int clanMatch = 1870, sniper = 1872;
        return (EGameModeType)gameType switch
        {
            EGameModeType.MODETYPE_CLAN_LADDER => GetLanguageText(clanMatch),
            EGameModeType.MODETYPE_SNIPER or EGameModeType.MODETYPE_SINGLE_SNIPER => GetLanguageText(sniper),
            EGameModeType.MODETYPE_SURVIVOR => "SURVIVAL",
            var mode => WaitingRoomOBJ.NameOf(mode) is { Length: > 0 } name ? name : "??????",
        };
    }

    /// <summary>The goal of the match and its unit.</summary>
    public static string GetCondition(byte victoryCondition, byte gameType)
    {
        // 201 means that there is no goal, but is displayed like any other number.
        const int endless = 201, endlessText = 1994;
        var unit = victoryCondition == endless ? endlessText : ((EGameModeType)gameType).Info().Unit;
        return Numbers.Whole(victoryCondition) + (unit == 0 ? "" : GetLanguageText(unit));
    }

    protected override void EveryFrame()
    {
        timeGauge.FillAmount = CalculateSliderValue();
        if (timeRemaining > 0)
            timeRemaining -= Clock.Delta;
        else
            OnClose();
    }

    public float CalculateSliderValue() => timeRemaining / timeMax;

    /// <summary>
    /// Selects the room and requests the list of rooms again. When the list arrives, Network_Lobby.FollowInvitation
    /// enters the room.
    /// </summary>
    public void OnClick_GoRoom()
    {
        if (IsUnread)
            return;

        waitingRoomUI.OrNull()?.InviteGoRoomInfo(roomID, roomPassword);
        UIManager.instance.Wait();
        if (Lobby_MainUI.Instance is { } lobby)
        {
            lobby.inviteGoRoom = true;
            lobby.inviteRoomID = roomID;
        }

        GameNet.TCP?.SendEmpty(GameServer_Client_ProtocolList.KX_ROOMLIST_REQ);
        OnClose();
    }

    public void OnClick_Exit() => Decline();
}
