using System.Collections;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Ready, start, and the way into a match that runs.
public partial class Lobby_EnterRoomUI
{
    /// <summary>Seconds that a host has to see a change before he can start.</summary>
    const float StartLock = 1;

    const int StartText = 1955;
    const int BlueLacksText = 1948;
    const int RedLacksText = 1949;

    /// <summary>What the start button says: to the host before a match, and to all others.</summary>
    const int StartCaption = 4293, JoinCaption = 4273;

    /// <summary>A start was asked for and not answered.</summary>
    [NotStored] public bool gameStartReqCheck;
    [NotStored] public bool isReady;

    /// <summary>The last look at the sides found them even; else whether blue is the smaller one.</summary>
    bool teamBalanceCheck = true;
    bool teamBlueCheck = true;

    /// <summary>Gives the start button back after a moment.</summary>
    [NotStored] public Routine? buttonRoutine;

    /// <summary>Ready was sent and not answered.</summary>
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

    /// <summary>Says why not, if the player can't go into a match of this room.</summary>
    bool HasRightWeapons()
    {
        const int title = 1765, noMainWeapon = 1766;
        if (!LobbyTopUI.HoldsMainWeapon())
            Screens.OpenTextUI(title, noMainWeapon);
        else if (CheckSniperMode())
            Screens.OpenTextUI(title, 3322);
        else
            return true;

        return false;
    }

    /// <summary>The room is for snipers, and one of the loadouts has another main weapon.</summary>
    bool CheckSniperMode() => modeNum == EGameModeType.MODETYPE_SNIPER && User.kx_ware.Exists(loadout =>
        User.kx_item.TryGetValue(loadout.iware[LoadoutRules.Primary], out var weapon) && !Loadouts.IsForSnipers(weapon.itemcode));

    /// <summary>The server's answer to the own status.</summary>
    public void GameReady_Ark(byte status)
    {
        continuousPress = false;
        SetStatus(my_id, (StatusType)status);
        if ((StatusType)status is StatusType.Ingame or > StatusType.Other)
            return;

        isReady = (StatusType)status == StatusType.Ready;
        if (host || Room.isPlaying || (StatusType)status is not (StatusType.None or StatusType.Ready or StatusType.Other))
            return;

        captainOnOffObj[Ready].SetActive(!isReady);
        captainOnOffObj[NotReady].SetActive(isReady);
    }

    /// <summary>A member's status changed. A host who is about to start has to see that.</summary>
    public void GameReady_Notice(ushort id, byte status)
    {
        SetStatus(id, (StatusType)status);
        if (id == my_id && (StatusType)status is StatusType.Inventory or StatusType.Other)
            isReady = false;

        if (host && (StatusType)status != StatusType.Ready)
            LockStart();
    }

    void SetStatus(ushort id, StatusType status) => Change(id, member => member with { ready = (byte)status });

    /// <summary>Starts a match or, when one runs, joins it.</summary>
    public void GameServer_GameStart_Req()
    {
        const int alone = 1957, notReady = 1956;
        if (gameStartReqCheck || !HasRightWeapons())
            return;

        if (!host)
        {
            IntrudeCheck();
            if (!teamBalanceCheck && mySlot is { userdata.pos: var place } && GameModes.TeamOfSlot(place) != ShortSide)
            {
                Screens.OpenTextUI(StartText, ShortSideText);
                return;
            }

            Room.isPlaying = Room.isIntrudeCheck = Room.HasRunningMatch;
        }

        if (Room.isIntrudeCheck)
        {
            GameNet.TCP?.Send(KX_INTRUSIONMODE_REQ, p =>
            {
                p.Write((ushort)0);
                p.Write((byte)0);
            });
        }
        else if (Room.room_userdata.Count == 1 && !IsPractice)
        {
            Screens.OpenTextUI(StartText, alone);
            return;
        }
        else if (!ReadyChecker())
        {
            Screens.OpenTextUI(StartText, teamBalanceCheck ? notReady : ShortSideText);
            return;
        }
        else
        {
            GameNet.TCP?.SendEmpty(KX_GAMESTART_REQ);
            gameStartReqCheck = true;
        }

        Screens.Wait();
    }

    /// <summary>Looks whether a running match lacks players on one side; the player can only join that one.</summary>
    public void IntrudeCheck()
    {
        teamBalanceCheck = true;
        if (HasTeams && modeNum != EGameModeType.MODETYPE_CLAN)
            CheckSides(Room.room_userdata.Values.Where(m => m.id != my_id));
    }

    /// <summary>Whether all are ready and, where there are teams, the sides are even.</summary>
    public bool ReadyChecker()
    {
        teamBalanceCheck = true;
        if (!HasTeams && !IsPractice && modeNum != EGameModeType.MODETYPE_SINGLE)
            return true;

        var members = Room.room_userdata.Values;
        if (members.Any(m => m.id != my_id && m.ready != (byte)StatusType.Ready))
            return false;

        // Where points count, spectators stand for their side too.
        if (HasTeams)
            CheckSides(members.Where(m => modeNum.HasPoints() || !Room.IsSpectator(m)));

        return teamBalanceCheck;
    }

    /// <summary>A side is too small for a match when it is empty or has two less than the other.</summary>
    void CheckSides(IEnumerable<KX_GAMEROOM_USERINFO> members)
    {
        int blue = 0, red = 0;
        foreach (var member in members)
        {
            if (GameModes.TeamOfSlot(member.pos) == eTEAMFLAG.BLUETEAM)
                blue++;
            else
                red++;
        }

        teamBlueCheck = red >= blue + 2 || blue == 0 && red > 0;
        teamBalanceCheck = !teamBlueCheck && red > 0 && blue < red + 2;
    }

    eTEAMFLAG ShortSide => teamBlueCheck ? eTEAMFLAG.BLUETEAM : eTEAMFLAG.REDTEAM;

    int ShortSideText => teamBlueCheck ? BlueLacksText : RedLacksText;

    /// <summary>A match of the room loads or runs without the player.</summary>
    public void GameRoomStatus_Notice(byte status)
    {
        if ((GameRoom_Status)status is GameRoom_Status.LOADINGROOM_STATUS or GameRoom_Status.GAMINGROOM_STATUS)
            NoteStatus((GameRoom_Status)status);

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
                LockStart();
                break;
        }
    }

    /// <summary>A room for snipers only shows its weapons.</summary>
    public void OnClick_InventoryGo()
    {
        if (modeNum == EGameModeType.MODETYPE_SNIPER)
            InventoryUI.inSniperMode = true;

        TopBar?.OnClick_Inventory(0);
    }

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
