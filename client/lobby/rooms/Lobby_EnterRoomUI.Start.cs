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

    /// <summary>Group of the table of weapons.</summary>
    const int SniperRifles = 117;

    /// <summary>A start was asked for and not answered.</summary>
    [NotStored] public bool gameStartReqCheck;
    [NotStored] public bool isReady;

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
        User.kx_item.TryGetValue(loadout.iware[0], out var weapon)
        && CSVManager.instance.GetIntItem(CSVManager.CSVList.Weapon, "ITEMCODE", weapon.itemcode, "GROUP") != SniperRifles);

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
        if (gameStartReqCheck || !HasRightWeapons())
            return;

        if (!host)
        {
            if (IntrudeCheck() is { } side)
            {
                Screens.OpenTextUI(StartText, side);
                return;
            }

            Room.isPlaying = Room.isIntrudeCheck = IsPlaying;
        }

        if (Room.isIntrudeCheck)
        {
            GameNet.TCP?.Send(KX_INTRUSIONMODE_REQ, p =>
            {
                p.Write((ushort)0);
                p.Write((byte)0);
            });
        }
        else if (ReadyChecker() is { } reason)
        {
            Screens.OpenTextUI(StartText, reason);
            return;
        }
        else
        {
            GameNet.TCP?.SendEmpty(KX_GAMESTART_REQ);
            gameStartReqCheck = true;
        }

        Screens.Wait();
    }

    /// <summary>The text that says why the player can't join from his side; null when he can.</summary>
    public int? IntrudeCheck()
    {
        if (!HasTeams || modeNum == EGameModeType.MODETYPE_CLAN || mySlot is not { userdata.pos: var place })
            return null;

        return ShortSide(Room.room_userdata.Values.Where(m => m.id != my_id)) is { } side && side != GameModes.TeamOfSlot(place)
            ? TextOf(side)
            : null;
    }

    /// <summary>The text that says what a match still lacks; null when it can start.</summary>
    public int? ReadyChecker()
    {
        const int alone = 1957, notReady = 1956;
        var members = Room.room_userdata.Values;
        if (members.Count == 1 && !IsPractice)
            return alone;

        if (!HasTeams && !IsPractice && modeNum != EGameModeType.MODETYPE_SINGLE)
            return null;

        if (members.Any(m => m.id != my_id && m.ready != (byte)StatusType.Ready))
            return notReady;

        // Where points count, spectators stand for their side too.
        return HasTeams && ShortSide(members.Where(m => modeNum.HasPoints() || !Room.IsSpectator(m))) is { } side ? TextOf(side) : null;
    }

    static int TextOf(eTEAMFLAG side) => side == eTEAMFLAG.BLUETEAM ? BlueLacksText : RedLacksText;

    /// <summary>The side that is too small for a match: it is empty, or has two less than the other.</summary>
    static eTEAMFLAG? ShortSide(IEnumerable<KX_GAMEROOM_USERINFO> members)
    {
        int blue = 0, red = 0;
        foreach (var member in members)
        {
            if (GameModes.TeamOfSlot(member.pos) == eTEAMFLAG.BLUETEAM)
                blue++;
            else
                red++;
        }

        if (red >= blue + 2 || blue == 0 && red > 0)
            return eTEAMFLAG.BLUETEAM;

        return blue >= red + 2 || red == 0 ? eTEAMFLAG.REDTEAM : null;
    }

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
