/*
 * Turns the lobby server's messages during a match into changes to the room's member list, events
 * and chat output. Handlers read a packet's fields in the order of the message, since a read
 * continues where the last one stopped. Members are kept in Room.room_userdata, while characters
 * in the scene are looked up separately with Find, so an id may be known to one and not to the
 * other. Departures go through Leave, which the match server's handlers share.
 */
namespace Ironveil.Client;

// Messages of the lobby server during a match: its progress, joining and leaving players, and chat.
public static partial class InGameReceive
{
    static GameRoomData Room => UserInfo.instance.myStats.gameRoomData;

    /// <summary>The match is over.</summary>
    public static void GameProcessEnd(Packet packet) => GameStopEvent?.Invoke();

    /// <summary>All players have loaded the match, and it starts.</summary>
    public static void ChangeRoomStatus(Packet packet)
    {
        UIManager.instance.CloseUI(eUItype.NoticeUI);
        StartGameTodo();
    }

    static void StartGameTodo() => GameStartEvent?.Invoke();

    public static void RoundEnd(Packet packet)
    {
        packet.Read(out byte winner);
        // The byte is cast as it is, so the numbers in the message must match the values of
        // eTEAMFLAG.
        RoundEndEvent?.Invoke((eTEAMFLAG)winner);
    }

    public static void GameServer_RoundStart_Notice(Packet packet) => GameRoundStartEvent?.Invoke();

    /// <summary>The local player has joined late, or was refused.</summary>
    public static void IntrusionUserDataLoadingEnd(Packet packet)
    {
        packet.Read(out byte isRefused);
        // After a refusal IntrusionWaitEvent isn't raised, and the player goes to the lobby once
        // they confirm the box.
        if (isRefused != 0)
        {
            UIManager.instance.OpenTextUI(Texts.Notice, LeftMatchText, TextUIType.Netwrok, GoToLobby);
            return;
        }

        UIManager.instance.CloseUI(eUItype.NoticeUI);
        IntrusionWaitEvent?.Invoke();
    }

    public static void GameServer_EnterRoom_Notice(Packet packet)
    {
        if (packet.ReadNewMemberOfMatch(out var member))
            Room.room_userdata[member.id] = member;
    }

    public static void GameServer_LeaveRoom_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        // The member is removed first, so handlers of ExitPlayerEvent already see the room without
        // them.
        Room.room_userdata.Remove(id);
        Leave(id);
    }

    public static void GameServer_LeaveGame_Notice(Packet packet) => GameServer_LeaveRoom_Notice(packet);

    public static void GameServer_ChangeOrder_Notice_Ingame(Packet packet)
    {
        packet.Read(out ushort captain);
        packet.Read(out bool isVip);
        // ToArray makes a copy to loop over, because the loop writes to the collection itself.
        foreach (var (id, member) in Room.room_userdata.ToArray())
        {
            var isCaptain = id == captain;
            // Only the captain takes the flag from the message. With captain 7 and isVip true,
            // member 7 gets true, while member 3 keeps their own value.
            var isMemberVip = isCaptain ? isVip : member.team_viproom;
            Room.room_userdata[id] = member with { captain = isCaptain, team_viproom = isMemberVip };
        }

        CaptainChangeEvent?.Invoke(captain);
    }

    public static void AllUserState_Notice(Packet packet)
    {
        packet.Read(out byte count);
        foreach (var (id, state) in packet.ReadMembers(count))
        {
            // Ids that aren't in the room are skipped, so a state never creates a member.
            if (Room.room_userdata.TryGetValue(id, out var member))
                Room.room_userdata[id] = member with { ready = state };
        }
    }

    /// <summary>Somebody joins the running match.</summary>
    public static void GameServer_IntrusionUserSerial_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out byte slot);
        if (Room.room_userdata.TryGetValue(id, out var member))
            Room.room_userdata[id] = member with { pos = slot };

        // Raised even if the id isn't in the room and no slot was stored, so handlers can't rely
        // on a member entry.
        IntrusionPlayerEvent?.Invoke(id);
    }

    /// <summary>A player has switched to another window, or has returned.</summary>
    public static void GameServer_UserBackground_Notice(Packet packet)
    {
        packet.Read(out bool isAway);
        packet.Read(out ushort id);
        if (Find(id) is { } character)
            character.PlayData.IsBackground = isAway;
    }

    public static void GameServer_KX_ChatinroomAll_ACK(Packet packet)
    {
        var (kind, nickname, text) = packet.ReadChatLine();
        var display = InGameUI.instance;
        eTEAMFLAG? speakingTeam = (CHATTINGTYPE)kind switch
        {
            CHATTINGTYPE.Spoken_Red => eTEAMFLAG.REDTEAM,
            CHATTINGTYPE.Spoken_Blue => eTEAMFLAG.BLUETEAM,
            _ => null,
        };
        // The null check matters without an own character: both sides would be null and therefore
        // equal, and lines of other kinds would be spoken.
        if (speakingTeam is not null && speakingTeam == Network_Ingame.MyCharacter?.GetTeamFlag())
        {
            TTSManager.Instance.Speak(text);
            display?.textToSpeechUI?.ShowTTSMsg($"[{nickname}] {text}");
        }

        // Team lines that were spoken are written here as well, like lines of other kinds.
        display?.chattingSystem?.IngameChattingWrite(kind, nickname, text);
    }

    /// <summary>A friend has changed their name. The lobby continues the conversation under the new one.</summary>
    public static void GameServer_Messenger_Ex_CodeNameChange_Notice(Packet packet)
    {
        // Read only to get to the names behind it.
        packet.Read(out byte _);
        packet.Read(out string before);
        packet.Read(out string after);
        ChattingManager.instance.RenamePartner(before, after);
    }

    public static void GameServer_Messager_Ex_Whisper_Ack(Packet packet)
    {
        var (_, nickname, text) = packet.ReadChatLine();
        var chat = ChattingManager.instance;
        chat.SaveWhisper(nickname, new SaveChattingInfo(nickname, text));
        // Each line is saved above, but a nickname is listed only once, however many whispers come
        // from it.
        if (!chat.IngameDuringWhisper.Contains(nickname))
            chat.IngameDuringWhisper.Add(nickname);
    }

    public static void GameServer_Messager_Ex_ClanChatting_Ack(Packet packet)
    {
        const byte clan = 1;
        var (kind, nickname, text) = packet.ReadChatLine();
        // Lines of another kind are dropped.
        if (kind == clan)
            ChattingManager.instance.SaveClanLine(new SaveChattingInfo(nickname, text));
    }
}
