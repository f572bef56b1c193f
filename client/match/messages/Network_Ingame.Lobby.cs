namespace Ironveil.Client;

// Messages of the lobby server during a match, about the room, its members and the player.
public partial class Network_Ingame
{
    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    /// <summary>What is known about a member of the room; only the id for an unknown one.</summary>
    static KX_GAMEROOM_USERINFO Member(ushort id) =>
        Room.room_userdata.TryGetValue(id, out var known) ? known : new KX_GAMEROOM_USERINFO { id = id };

    /// <summary>
    /// Tells both servers that the player has left, and leaves the room. Also reports the wear of the weapons, unless
    /// the result screen has already done it. In practice mode, weapons don't wear out.
    /// </summary>
    public static void LeaveMatch()
    {
        Ingame.Instance.OrNull()?.SaveBeforeLeaving();
        DisconnectDedicate();
        InGameSend.ExitGame();
        Room.Init();
        var isPractice = Ingame.Instance is { CurrentGameMode: EGameModeType.MODETYPE_TRAINING };
        var hasResult = Ingame.Instance is { HasResult: true };
        if (!isPractice && !hasResult)
            InGameSend.SAVEEquipResultToGameServer(MyCharacter);
    }

    static void GameServer_ForcedDisconnectUser_Ack(Packet packet)
    {
        LeaveMatch();
        SessionErrorChecker.ShowFarewell(Texts.Notice, Texts.Disconnected, BackToTitle);
    }

    /// <summary>The host has removed the player from the room.</summary>
    static void GameServer_ForcedLeaveRoom_Ack(Packet packet)
    {
        Room.Init();
        // The main page tells the player about it.
        UserInfo.instance.myStats.lobbyuserData.isKicked = true;
        // The player may already be on the way to the lobby.
        if (LoadSceneManager.instance.currentScene == eSceneType.Lobby)
            return;

        DisconnectDedicate();
        LoadSceneManager.instance.LoadScene(eSceneType.Lobby);
    }

    static void GameServer_GameReady_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out byte state);
        Room.room_userdata[id] = Member(id) with { ready = state };
    }

    static void GameServer_UserDBInfo_Notice(Packet packet)
    {
        packet.Read(out byte _);
        packet.Read(out ushort idInRoom);
        packet.Read(out ushort id);
        var member = Member(id);
        member.id_in_room = idInRoom;
        packet.ReadEquipment(ref member);
        Room.room_userdata[id] = member;
    }

    /// <summary>The lobby requested this list just before the match. Only its next lists count.</summary>
    static void GameServer_UserListChannel_Ack(Packet packet) =>
        UserInfo.instance.myStats.lobbyuserData.requestedChannelLists.TryDequeue(out _);

    static void GameServer_WebItemList_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out ushort _);
        var member = Member(id);
        if (packet.ReadItemEffects(ref member))
            Room.room_userdata[id] = member;
    }

    static void GameServer_BuffItemList_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out ushort _);
        var member = Member(id);
        if (packet.ReadBuffs(ref member))
            Room.room_userdata[id] = member;
    }

    static void GameServer_EntireMsg_Notice(Packet packet)
    {
        packet.Read(out string text);
        if (text.Length > 0)
            InGameUI.instance?.CreateNoticeObject(text);
    }

    static void GameServer_Clan_Close_Notice(Packet packet) =>
        UIManager.instance.GetUI<LobbyClanUI>(true)?.Clan_Reset();

    static void GameServer_Platform_Background_Check_Ack(Packet packet) =>
        UserInfo.instance.myStats.lobbyuserData.background_return_check = false;

    /// <summary>Members have changed teams. A message that contains the same player twice is ignored.</summary>
    static void GameServer_Platform_Clan_TeamAll_Change_Notice(Packet packet)
    {
        packet.Read(out uint count);
        var slots = new Dictionary<ushort, byte>();
        foreach (var (id, slot) in packet.ReadMembers(count))
        {
            if (!slots.TryAdd(id, slot))
                return;
        }

        foreach (var (id, slot) in slots)
        {
            if (Room.room_userdata.TryGetValue(id, out var member))
                Room.room_userdata[id] = member with { pos = slot };
        }
    }

    /// <summary>Not needed, because the match only shows the latency to the match server.</summary>
    static void GameServer_LATENCY_CHECK_ACK(Packet packet)
    {
    }

    /// <summary>Not needed, because the members' states show who is still loading.</summary>
    static void GameServer_Ingame_Loading_User_Notice(Packet packet) => packet.Read(out ushort _);

    /// <summary>The match continues, so do what was waiting for this answer.</summary>
    static void GameServer_Ingame_Possible_Check_Ack(Packet packet)
    {
        var next = CanDedicateToDo;
        CanDedicateToDo = null;
        next?.Invoke();
    }

    /// <summary>The bonus of an event room. It also means that the match is over.</summary>
    static void GameServer_Platform_Gerila_Event_Info_Ack(Packet packet)
    {
        packet.Read(out Room.guelilla_eventroom);
        packet.Read(out Room.event_exp);
        packet.Read(out Room.event_sp);
        Ingame.Instance.OrNull()?.StartOpenResult();
    }

    /// <summary>
    /// A player who was stuck in the map has died. In survival, this reports the death of a player who has a
    /// resurrection item. They return with the message below.
    /// </summary>
    static void GameServer_User_Stuck_Notuce(Packet packet)
    {
        packet.Read(out ushort attacker);
        packet.Read(out ushort victim);
        packet.Read(out string weapon);
        Ingame.Instance.OrNull()?.StuckUser(attacker, victim, weapon);
    }

    /// <summary>
    /// In survival, players return to life at a position. Each of them has used a resurrection item for it.
    /// </summary>
    static void GameServer_User_Stuck_Recover_Notuce(Packet packet)
    {
        const int entrySize = 22;
        packet.Read(out byte count);
        if (!packet.CanHold(count, entrySize))
            return;

        for (; count > 0; count--)
        {
            packet.Read(out ushort id);
            packet.Read(out int weaponSet);
            packet.Read(out float x);
            packet.Read(out float y);
            packet.Read(out float z);
            packet.Read(out int hp);
            if (InGameReceive.Find(id) is not { } character || !float.IsFinite(x * x + y * y + z * z))
                continue;

            if (!character.isObserver)
                character.Inven?.ReceiveType((Inventory.TypeValue)weaponSet);

            character.ReCover_Stuck(x, y, z, hp);
            if (!character.IsMine)
                continue;

            Survivor_Status.instance.subtractionResurrectionItem();
            InGameUI.instance?.miniScoreUI?.SurvivorUI.OrNull()?.SetResurrectionItemCount();
        }
    }
}
