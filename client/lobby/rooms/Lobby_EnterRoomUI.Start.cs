using System.Collections;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Getting ready, starting a match, and joining a running one.
public partial class Lobby_EnterRoomUI
{
    /// <summary>After a change, the host has to wait this many seconds before starting.</summary>
    const float StartLock = 1;

    const int StartText = 1955;
    const int BlueTooSmallText = 1948;
    const int RedTooSmallText = 1949;

    /// <summary>The text of the start button for the host before a match.</summary>
    const int StartCaption = 4293;

    /// <summary>The text of the start button for everybody else.</summary>
    const int JoinCaption = 4273;

    /// <summary>Whether a start was requested and not answered yet.</summary>
    [NotStored] public bool gameStartReqCheck;
    [NotStored] public bool isReady;

    /// <summary>Whether the teams were even at the last check.</summary>
    bool teamBalanceCheck = true;

    /// <summary>If they were not, whether blue was the smaller team.</summary>
    bool teamBlueCheck = true;

    /// <summary>Enables the start button after a moment.</summary>
    [NotStored] public Routine? buttonRoutine;

    /// <summary>Whether the ready status was sent and not answered yet.</summary>
    [NotStored] public bool continuousPress;

    public TextLanguage startCaption = null!;

    Button StartButton => captainOnOffObj[Start].Get<Button>()!;

    public void OnClick_Ready()
    {
        if (continuousPress || !HasRightWeapons())
            return;

        isReady = !isReady;
        GameServer_GameReady_Req(isReady ? StatusType.Ready : StatusType.None);
    }

    void GameServer_GameReady_Req(StatusType status)
    {
        LobbyTopUI.StatusChange(status);
        continuousPress = true;
    }

    /// <summary>Returns whether the player can enter a match of this room, and tells them why not.</summary>
    bool HasRightWeapons()
    {
        const int onlySniperRifles = 3322;
        if (!LobbyTopUI.HoldsMainWeapon())
            Screens.OpenTextUI(Texts.CannotPlay, Texts.NoMainWeapon);
        else if (CheckSniperMode())
            Screens.OpenTextUI(Texts.CannotPlay, onlySniperRifles);
        else
            return true;

        return false;
    }

    /// <summary>
    /// Whether the mode only allows sniper rifles and one of the loadouts has another primary weapon.
    /// </summary>
    bool CheckSniperMode() => IsForSnipers && User.kx_ware.Exists(loadout =>
        User.kx_item.TryGetValue(loadout.iware[LoadoutRules.Primary], out var weapon)
            && !Loadouts.IsForSnipers(weapon.itemcode));

    /// <summary>The server's answer to the player's own status.</summary>
    public void GameReady_Ark(byte status)
    {
        var newStatus = (StatusType)status;
        continuousPress = false;
        SetStatus(my_id, newStatus);
        var isUnknown = newStatus > StatusType.Other;
        if (isUnknown || newStatus == StatusType.Ingame)
            return;

        isReady = newStatus == StatusType.Ready;
        var hasReadyButton = !host && !Room.isPlaying;
        // While a match loads or the inventory is open, the player doesn't see the buttons.
        var isButtonVisible = newStatus is StatusType.None or StatusType.Ready or StatusType.Other;
        if (hasReadyButton && isButtonVisible)
        {
            captainOnOffObj[Ready].SetActive(!isReady);
            captainOnOffObj[NotReady].SetActive(isReady);
        }
    }

    /// <summary>
    /// Called when a member's status has changed. If the member isn't ready, the host's start button is disabled for a
    /// moment, so that the host notices it.
    /// </summary>
    public void GameReady_Notice(ushort id, byte status)
    {
        var newStatus = (StatusType)status;
        SetStatus(id, newStatus);
        if (id == my_id && newStatus is StatusType.Inventory or StatusType.Other)
            isReady = false;

        if (host && newStatus != StatusType.Ready)
            LockStart();
    }

    void SetStatus(ushort id, StatusType status) => Change(id, member => member with { ready = (byte)status });

    /// <summary>
    /// Starts a match or, if one is running, joins it. Only the host can start one. The others see the button only
    /// while a match is running.
    /// </summary>
    public void GameServer_GameStart_Req()
    {
        if (gameStartReqCheck || !HasRightWeapons())
            return;

        if (!host)
        {
            IntrudeCheck();
            var isInLargerTeam = mySlot is not null && !Room.IsSpectator(mySlot.userdata)
                && GameModes.TeamOfSlot(mySlot.userdata.pos) != SmallerTeam;
            if (!teamBalanceCheck && isInLargerTeam)
            {
                Screens.OpenTextUI(StartText, SmallerTeamText);
                return;
            }

            Room.isPlaying = Room.isIntrudeCheck = Room.HasRunningMatch;
        }

        if (!Room.isIntrudeCheck && FindStartObstacle() is { } text)
        {
            Screens.OpenTextUI(StartText, text);
            return;
        }

        if (!Screens.WaitFor(RequestKind.MatchStart))
            return;

        if (Room.isIntrudeCheck)
        {
            RequestToJoin();
            return;
        }

        GameNet.TCP?.SendEmpty(KX_GAMESTART_REQ);
        gameStartReqCheck = true;
    }

    static void RequestToJoin() => GameNet.TCP?.Send(KX_INTRUSIONMODE_REQ, p =>
    {
        // Both fields are unused and always 0.
        p.Write((ushort)0);
        p.Write((byte)0);
    });

    /// <summary>The text that tells the host why no match can start; null if one can.</summary>
    int? FindStartObstacle()
    {
        const int alone = 1957, notReady = 1956;
        if (Room.room_userdata.Count == 1 && !IsPractice)
            return alone;

        if (ReadyChecker())
            return null;

        return teamBalanceCheck ? notReady : SmallerTeamText;
    }

    /// <summary>Checks whether a running match needs players in one team. The player can only join that team.</summary>
    public void IntrudeCheck()
    {
        teamBalanceCheck = true;
        if (HasTeams && modeNum != EGameModeType.MODETYPE_CLAN)
            CheckTeamSizes(Room.room_userdata.Values.Where(m => m.id != my_id));
    }

    /// <summary>
    /// Whether everybody is ready and the teams, if there are any, are even. Survival and other special modes start
    /// without these conditions.
    /// </summary>
    public bool ReadyChecker()
    {
        teamBalanceCheck = true;
        var hasCondition = HasTeams || IsPractice || modeNum == EGameModeType.MODETYPE_SINGLE;
        if (!hasCondition)
            return true;

        var members = Room.room_userdata.Values;
        if (members.Any(m => m.id != my_id && m.ready != (byte)StatusType.Ready))
            return false;

        if (HasTeams)
            CheckTeamSizes(members);

        return teamBalanceCheck;
    }

    void CheckTeamSizes(IEnumerable<KX_GAMEROOM_USERINFO> members)
    {
        var incompleteTeam = TeamSizes.Of(members.Select(m => m.pos), Room.observer).IncompleteTeam;
        teamBalanceCheck = incompleteTeam is null;
        teamBlueCheck = incompleteTeam == eTEAMFLAG.BLUETEAM;
    }

    eTEAMFLAG SmallerTeam => teamBlueCheck ? eTEAMFLAG.BLUETEAM : eTEAMFLAG.REDTEAM;

    int SmallerTeamText => teamBlueCheck ? BlueTooSmallText : RedTooSmallText;

    /// <summary>Called when a match of the room is loading or running without the player.</summary>
    public void GameRoomStatus_Notice(byte status)
    {
        if ((GameRoom_Status)status is GameRoom_Status.LOADINGROOM_STATUS or GameRoom_Status.GAMINGROOM_STATUS)
            UpdateRoomStatus((GameRoom_Status)status);

        switch ((GameRoom_Status)status)
        {
            case GameRoom_Status.LOADINGROOM_STATUS:
                if (isReady)
                {
                    isReady = false;
                    GameServer_GameReady_Req(StatusType.None);
                }

                Room.isPlaying = Room.isIntrudeCheck = true;
                ShowJoin();
                buttonRoutine?.Stop();
                StartButton.Interactable = false;
                ShowChanges();
                break;
            case GameRoom_Status.GAMINGROOM_STATUS:
                // Enables the button after a moment. It was disabled while the match was loading.
                LockStart();
                break;
        }
    }

    /// <summary>Opens the inventory from a room.</summary>
    public void OnClick_InventoryGo() => TopBar?.OnClick_Inventory(type: 0);

    void LockStart()
    {
        buttonRoutine?.Stop();
        StartButton.Interactable = false;
        buttonRoutine = StartRoutine(DelayStartButtonON(StartLock));
    }

    IEnumerator DelayStartButtonON(float seconds)
    {
        yield return Wait.Seconds(seconds);
        StartButton.Interactable = true;
    }
}
