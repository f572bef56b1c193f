using System.Collections;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>Commands that lead from the title to the lobby, and from there into a match.</summary>
sealed partial class PlayerCommands
{
    /// <summary>The slots that bots leave free for players, except in small rooms.</summary>
    const int FreeSlots = 2;

    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    static bool IsOpen(eUItype screen) => UIManager.instance != null && UIManager.instance.IsOpen(screen);

    static bool IsReady(eUItype screen) =>
        IsOpen(screen) && !IsOpen(eUItype.LoadingUI) && !IsOpen(eUItype.Popup_LoadingUI);

    /// <summary>Goes from the title to the lobby. A new account uses its name as the nickname.</summary>
    IEnumerator SignIn(string name, bool isNew)
    {
        static bool IsInLobby() => LoadSceneManager.instance.currentScene == eSceneType.Lobby;

        yield return WaitFor(() => IsReady(eUItype.LoginUI), "the title does not appear");
        yield return Type("LoginUI/id", name);
        yield return Click("LoginUI/GoogleLoginButton");
        yield return WaitFor(() => IsInLobby() || IsReady(eUItype.Popup_Create_Nickname),
            "the server does not accept the sign-in");
        if (!IsInLobby())
        {
            yield return ChooseNickname(name);
            yield return WaitFor(IsInLobby, "the nickname is not saved");
        }

        if (!isNew)
            PassTutorials();

        yield return WaitFor(() => IsReady(eUItype.Lobby_MainUI) && UserInfo.instance.myStats.lobbyuserData.id != 0,
            "the lobby does not appear");
    }

    IEnumerator ChooseNickname(string name)
    {
        var popup = UIManager.instance.GetUI<Popup_Create_Nickname>(false)!;
        yield return WaitFor(() => popup.inputfield.Text.Length > 0, "no nickname is proposed");
        yield return Type("Popup_Create_Nickname/inputfield", name);
        yield return Click("Popup_Create_Nickname/OnClick_NicknameCheck");
        yield return WaitFor(() => popup.create_ready || popup.Check_failed.Active, "the nickname is not checked");
        if (!popup.create_ready)
            throw new ScriptException(popup.failed_text.Value.ReplaceLineEndings(""));

        yield return Click("Popup_Create_Nickname/OnClick_Create");
    }

    /// <summary>
    /// Reports the last tutorial stage while the lobby is still loading, so that no tutorial starts there.
    /// </summary>
    static void PassTutorials()
    {
        if (Tutorial.Instance.tutorial_Type == Tutorial_Type.End_AllTutorial)
            return;

        Tutorial.Instance.tutorial_Type = Tutorial_Type.End_AllTutorial;
        GameNet.TCP!.Send(GameServer_Client_PlatformLogin.KX_PLATFORM_TUTORIAL_UPDATE_REQ,
            p => p.Write((int)Tutorial_Type.End_AllTutorial));
    }

    /// <summary>
    /// Goes from the lobby, or from the player's own room, into a match with bots until the player can move.
    /// </summary>
    static IEnumerator PlayMatch(byte mode, byte map, byte? goal)
    {
        yield return PrepareRoom(mode, map, goal);
        var isPractice = ((EGameModeType)mode).IsPractice();
        var players = isPractice ? 1 : Room.max_user_count - FreeSlots;
        // The members of a clan may have to finish another match first.
        yield return WaitFor(() => Room.room_userdata.Count >= players, "the bots do not join", 2 * DefaultTimeout);
        yield return StartMatch();
    }

    /// <summary>Creates a room, unless the player already has one, and sets the mode, the map and the goal.</summary>
    static IEnumerator PrepareRoom(byte mode, byte map, byte? goal)
    {
        yield return PrepareFor((EGameModeType)mode);
        if (!IsOpen(eUItype.Lobby_EnterRoomUI))
            yield return OpenRoom(mode);

        var page = UIManager.instance.GetUI<Lobby_EnterRoomUI>(false)!;
        if ((byte)page.modeNum != mode)
            GameNet.TCP!.Send(GameServer_Client_ProtocolList_Expansion.KX_CHANGEGAMETYPE_REQ, p => p.Write(mode));

        yield return WaitFor(() => (byte)page.modeNum == mode, $"the room does not take mode {mode}");
        page.MapChange_REQ((MAP_INDEX)map);
        if (goal is not null)
            GameNet.TCP!.Send(GameServer_Client_ProtocolList_Expansion.KX_CHANGEVICTORYCONDITION_REQ,
                p => p.Write(goal.Value));

        yield return WaitFor(() => Room.map == map, $"the room does not take map {map}");
        yield return WaitFor(() => goal is null || Room.condition == goal, $"the room does not take the goal {goal}");
    }

    /// <summary>
    /// Waits until the player can move in the match of the room. The host also starts it, once everybody is ready.
    /// </summary>
    static IEnumerator StartMatch()
    {
        if (UIManager.instance.GetUI<Lobby_EnterRoomUI>(false) is { host: true } page)
            yield return WaitFor(() => TryStart(page), "the match does not start");

        yield return WaitFor(() => InGameSend.ReadyToSend && !InputBlock.All && !IsOpen(eUItype.LoadingUI),
            "the match does not load", 2 * DefaultTimeout);
    }

    /// <summary>Enters the room of another player, and gets ready.</summary>
    static IEnumerator JoinRoom(string host)
    {
        yield return WaitFor(() => IsReady(eUItype.Lobby_MainUI), "the lobby is not shown");
        UIManager.instance.GetUI<LobbyTopUI>(false)!.OnClick_GotoWaitingRoom();
        yield return WaitFor(() => IsReady(eUItype.Lobby_WaitingRoomUI), "the room list does not appear");
        var list = UIManager.instance.GetUI<Lobby_WaitingRoomUI>(false)!;
        WaitingRoomOBJ? Row() => list.Owner.GetAllBelow<WaitingRoomOBJ>().Find(row => row.info.captain == host);
        yield return WaitFor(() => Row() != null, $"{host} has no room");
        list.Select(Row());
        list.OnClick_GoRoom();
        yield return WaitFor(() => IsReady(eUItype.Lobby_EnterRoomUI), "the room does not open");
        var page = UIManager.instance.GetUI<Lobby_EnterRoomUI>(false)!;
        if (page.modeNum == EGameModeType.MODETYPE_SNIPER)
            yield return BuySniperRifles();

        page.OnClick_Ready();
        yield return WaitFor(() => page.isReady, "the player does not get ready");
    }

    static IEnumerator OpenRoom(byte mode)
    {
        yield return WaitFor(() => IsReady(eUItype.Lobby_MainUI), "the lobby is not shown");
        if (!IsOpen(eUItype.Lobby_WaitingRoomUI))
            UIManager.instance.GetUI<LobbyTopUI>(false)!.OnClick_GotoWaitingRoom();

        yield return WaitFor(() => IsReady(eUItype.Lobby_WaitingRoomUI), "the room list does not appear");
        if (((EGameModeType)mode).IsPractice())
        {
            UIManager.instance.GetUI<Lobby_WaitingRoomUI>(false)!.OnClick_GoPracticeRoom();
        }
        else
        {
            var popup = UIManager.instance.Open<Popup_CreateRoomUI>()!;
            popup.OnClick_GameType(mode);
            popup.OnClick_CreateRoom();
        }

        yield return WaitFor(() => IsReady(eUItype.Lobby_EnterRoomUI), $"no room of mode {mode} was created");
    }

    /// <summary>Buys the sniper rifles, or enters the clan channel, that a mode needs.</summary>
    static IEnumerator PrepareFor(EGameModeType mode)
    {
        if (mode.Info().IsForSnipers)
            yield return BuySniperRifles();

        if (mode == EGameModeType.MODETYPE_CLAN && !Util.IsClanChannelType())
            yield return EnterClanChannel(BotTexts.Read().Clans.First(c => c is { IsOpen: true, Limit: 0 }).Name);
    }

    /// <summary>Buys a sniper rifle for each loadout that has none, the cheapest in SP first.</summary>
    static IEnumerator BuySniperRifles()
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        var offers = new Queue<int>(Table.Read("WeaponShopList")
            .Where(r => r["PRICE_TYPE"] == "S" && Loadouts.IsForSnipers(r["ITEMCODE"]))
            .OrderBy(r => r.Int("PRICE")).DistinctBy(r => r["ITEMCODE"]).Select(r => r.Int("ITEMID")));
        var loadouts = user.kx_ware
            .Where(l => !Loadouts.IsForSnipers(user.kx_item[l.iware[LoadoutRules.Primary]].itemcode))
            .ToList();
        foreach (var loadout in loadouts)
        {
            var offer = offers.Dequeue();
            var owned = user.kx_item.Keys.ToList();
            GameNet.TCP!.Send(GameServer_Client_ProtocolList_Expansion.KX_BUYARMS_REQ, p =>
            {
                p.Write(offer);
                p.Write((ushort)0); // unused
            });
            yield return WaitFor(() => user.kx_item.Count > owned.Count, "the shop does not sell the sniper rifle");
            loadout.iware[LoadoutRules.Primary] = user.kx_item.Keys.Except(owned).First();
            Loadouts.Save();
            UIManager.instance.GetOpen<TextUI>()?.Onclick_OK();
        }
    }

    /// <summary>Enters a clan channel. A player without a clan joins this one first.</summary>
    /// <param name="clan">A clan that is open to everybody.</param>
    static IEnumerator EnterClanChannel(string clan)
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        if (user.clan_in_grade <= 0)
            LobbyClanUI.Clan_Join_Req(clan, isInvited: false);

        yield return WaitFor(() => user.clan_in_grade > 0, "no clan accepts the player");
        UIManager.instance.GetOpen<TextUI>()?.Onclick_OK();
        var lobby = UIManager.instance.GetUI<Lobby_MainUI>(false)!;
        lobby.Owner.GetBelow<ChannelBox>(includeHidden: true)!.OnClick_OnChannelChangeBox();
        yield return WaitFor(() => IsReady(eUItype.ChannelSelectUI), "the channels do not appear");
        var picker = UIManager.instance.GetUI<ChannelSelectUI>(false)!;
        // Channels are numbered from 1.
        var index = picker.kx_channel.FindIndex(c => c.channel_type == (int)CHANNEL_TYPE.CT_CLAN_CHANNEL);
        picker.selectedChannel = index + 1;
        picker.OnClick_Enter();
        yield return WaitFor(() => Util.IsClanChannelType() && !IsOpen(eUItype.ChannelSelectUI)
            && IsReady(eUItype.Lobby_MainUI), "the clan channel cannot be entered");
    }

    /// <summary>Tries again after a refusal, because somebody may just have joined or left.</summary>
    static bool TryStart(Lobby_EnterRoomUI page)
    {
        if (LoadSceneManager.instance.currentScene != eSceneType.Lobby)
            return true;

        if (page.ReadyChecker())
            page.GameServer_GameStart_Req();

        return false;
    }
}
