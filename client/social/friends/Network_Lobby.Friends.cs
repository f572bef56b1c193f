/*
 * Turns server messages about friends, friend requests, whispers, clan chat and clan members into
 * stored data and screen updates. FriendsHandlers pairs message numbers with handlers, which read
 * a packet's fields in the order they were sent. Friends and requests live in two dictionaries of
 * lobbyuserData, both keyed by nickname: list messages clear and refill one, while notices change
 * a single entry. Handlers store first and then call the screens, because those draw their rows
 * from the same dictionaries.
 */
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Messages about friends, whispers and the clan chat.
public sealed partial class Network_Lobby
{
    // The states of a friend.
    const short Offline = 0, Online = 1;

    MessageHandlers FriendsHandlers() => new()
    {
        { KX_MESSENGER_REQUEST_USER_FRIEND_ACK, GameServer_Messenger_Request_User_Friend_Ack },
        { KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK, GameServer_Messenger_Get_Request_User_Friend_List_Ack },
        { KX_MESSENGER_EX_LOGIN_ACK, GameServer_Messenger_Login_Ack },
        { KX_MESSENGER_EX_PROPOSE_FRIEND_ACK, GameServer_Messenger_Ex_Propose_Friend_Ack },
        // Despite its name, this message means that another player has sent a friend request.
        { KX_MESSENGER_EX_ACCEPT_FRIEND_REQ, GameServer_Messenger_Ex_Propose_Friend_Req },
        { KX_MESSENGER_EX_WHISPER_ACK, GameServer_Messager_Ex_Whisper_Ack },
        { KX_MESSENGER_EX_ALLCHAT_ACK, GameServer_Messenger_Ex_AllChat_Ack },
        { KX_MESSENGER_EX_FRIENDLIST_NOTICE, GameServer_Messenger_Ex_Accept_FriendList_Notice },
        { KX_MESSENGER_EX_LOGIN_NOTICE, GameServer_Messenger_Ex_Login_Notcie },
        { KX_MESSENGER_EX_LOGOUT_NOTICE, GameServer_Messenger_Ex_Logout_Notice },
        { KX_MESSENGER_EX_ADDFRIEND_NOTICE, GameServer_Messenger_Ex_AddFriend_Notice },
        { KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE, GameServer_Messenger_Ex_Remove_Friend_Notice },
        { KX_MESSENGER_EX_ADDCLANMEMBER_NOTICE, GameServer_Messenger_Ex_AddClanMember_Notice },
        { KX_MESSENGER_EX_CODENAMECHANGE_NOTICE, GameServer_Messenger_Ex_CodeNameChange_Notice },
    };

    /// <summary>
    /// Picks a text for the result of the player's own friend request. Results -2 and -6 share one
    /// text; an unlisted result such as 0 passes -1 in place of a text number.
    /// </summary>
    void GameServer_Messenger_Request_User_Friend_Ack(Packet packet)
    {
        const int sent = 2037, noSuchPlayer = 2038, notSent = 2039, alreadyFriends = 2040, listFull = 2041;
        const int alreadyAsked = 2042, noText = -1;
        packet.Read(out int result);
        ShowMessage(Texts.Notice, result switch
        {
            1 => sent,
            -1 => noSuchPlayer,
            -2 or -6 => notSent,
            -3 => alreadyFriends,
            -4 => listFull,
            -5 => alreadyAsked,
            _ => noText,
        });
    }

    void GameServer_Messenger_Get_Request_User_Friend_List_Ack(Packet packet)
    {
        packet.Read(out ushort count);
        // The message holds the whole list, so old requests go first; otherwise answered ones
        // would stay. If a nickname comes twice, the later row wins.
        lobbyuserData.kx_request_friend.Clear();
        foreach (var asking in packet.ReadRows(count, ReadFriendRequest))
            lobbyuserData.kx_request_friend[asking.nickname] = asking;

        // The friends page shows the requests. On other pages, the bar only marks that there are some.
        if (VisibleScreen<LobbyFriendsUI>() is { } friends)
            friends.RequestFriendList_Ack();
        else
            VisibleScreen<LobbyTopUI>()?.friendList_Req();
    }

    static KX_Friend ReadFriendRequest(Packet packet)
    {
        // A request carries no Facebook id, so the field gets an empty string and not null.
        var asking = new KX_Friend { friend_facebook_uid = "" };
        packet.Read(out asking.nickname);
        ReadFriendLook(packet, ref asking);
        packet.Read(out asking.friend_clanid);
        return asking;
    }

    /// <summary>Reads the rank, the emblem and the title.</summary>
    static void ReadFriendLook(Packet packet, ref KX_Friend friend)
    {
        // These five fields lie together in the same order in a friend, a new friend and a
        // request, so a change here affects how all three are read. The ref parameter lets the
        // values land in the caller's friend.
        packet.Read(out friend.rank);
        packet.Read(out friend.emblem_id);
        packet.Read(out friend.emblem_effect);
        packet.Read(out friend.title_id);
        packet.Read(out friend.title_effect);
        // The server may send negative numbers for no effect.
        friend.emblem_effect = Math.Max(friend.emblem_effect, 0);
        // An effect of -1 becomes 0, while 3 stays 3. The ids of the emblem and the title are kept
        // as they came.
        friend.title_effect = Math.Max(friend.title_effect, 0);
    }

    /// <summary>
    /// The popup needn't be open for this: on result 1 it has the friends page request its list
    /// again, provided the friends tab is selected.
    /// </summary>
    void GameServer_Messenger_Ex_Propose_Friend_Ack(Packet packet)
    {
        packet.Read(out int result);
        Screen<Popup_Friend_Invite>()?.Propose_Friend_Ack(result);
    }

    /// <summary>Another player sent a friend request.</summary>
    void GameServer_Messenger_Ex_Propose_Friend_Req(Packet packet)
    {
        packet.Read(out string nickname);
        // The popup keeps this name, and its accept and reject buttons answer the player stored
        // last.
        Screen<Popup_Friend_Invite>()?.Propose_Friend_Req_Recive(nickname);
        if (VisibleScreen<LobbyTopUI>() is { } bar)
        {
            bar.FriendAlarm(true);
            bar.friendInviteAlarmCheck = true;
            bar.MenuAlarmCheck();
        }

        // With the requests tab selected, the page requests the list again; on another tab it only
        // turns on its alarm mark.
        VisibleScreen<LobbyFriendsUI>()?.Propose_Friend_Req();
    }

    /// <summary>
    /// The line goes straight to the chat of the top bar and isn't stored here, so without a
    /// visible bar it is dropped.
    /// </summary>
    void GameServer_Messager_Ex_Whisper_Ack(Packet packet)
    {
        var (type, nickname, text) = packet.ReadChatLine();
        VisibleScreen<LobbyTopUI>()?.chattingObj.ChattingSet_Whisper(type, nickname, text);
    }

    void GameServer_Messenger_Ex_AllChat_Ack(Packet packet)
    {
        var (type, nickname, text) = packet.ReadChatLine();
        VisibleScreen<LobbyTopUI>()?.chattingObj.ChattingSet_Clan(type, nickname, text);
    }

    void GameServer_Messenger_Ex_Accept_FriendList_Notice(Packet packet)
    {
        packet.Read(out int count);
        // Clearing first drops friends who are no longer in the list. The screens are told after
        // the loop, when the list is complete.
        lobbyuserData.kx_friend.Clear();
        foreach (var friend in packet.ReadRows(count, ReadFriend))
            lobbyuserData.kx_friend[friend.nickname] = friend;

        ShowFriends();
    }

    static KX_Friend ReadFriend(Packet packet)
    {
        var friend = new KX_Friend();
        packet.Read(out friend.nickname);
        packet.Read(out friend.state);
        packet.Read(out friend.server_id);
        packet.Read(out friend.channel_id);
        // The room is a single byte in this message and is widened on assignment. The notice about
        // a new friend reads room_id in the field's own type, so the two readers can't simply be
        // merged.
        packet.Read(out byte room);
        friend.room_id = room;
        ReadFriendLook(packet, ref friend);
        packet.Read(out friend.friend_facebook_uid);
        packet.Read(out friend.nCode);
        packet.Read(out friend.friend_clanid);
        return friend;
    }

    /// <summary>
    /// Updates what depends on who is a friend: the rows of the friends page, if its friends tab is
    /// selected, and the friend button of an open profile.
    /// </summary>
    static void ShowFriends()
    {
        VisibleScreen<LobbyFriendsUI>()?.RefreshFriendList();
        VisibleScreen<Popup_UserProfileUI>()?.ViewFriendButton();
    }

    void GameServer_Messenger_Ex_Login_Notcie(Packet packet) => ChangeFriendState(packet, Online);

    void GameServer_Messenger_Ex_Logout_Notice(Packet packet) => ChangeFriendState(packet, Offline);

    /// <summary>
    /// Shared by login and logout, which differ only in the state they pass. A name that isn't in
    /// the friends list is ignored.
    /// </summary>
    void ChangeFriendState(Packet packet, short state)
    {
        packet.Read(out byte _);
        packet.Read(out string nickname);
        if (!lobbyuserData.kx_friend.TryGetValue(nickname, out var friend))
            return;

        // The with expression makes a changed copy, so it must be stored again under the same
        // name. The page then updates just the row with that name and doesn't rebuild its list.
        lobbyuserData.kx_friend[nickname] = friend with { state = state };
        Screen<LobbyFriendsUI>()?.FriendStateChange(nickname, state);
    }

    /// <summary>Remembers a new friend. The page shows them later, when it requests the whole list again.</summary>
    void GameServer_Messenger_Ex_AddFriend_Notice(Packet packet)
    {
        // This message has no clan id, so the field gets an empty string and not null.
        var friend = new KX_Friend { friend_clanid = "" };
        packet.Read(out friend.nickname);
        // The state is one byte here, unlike in the full list, where it is read in the type of the
        // field.
        packet.Read(out byte state);
        friend.state = state;
        packet.Read(out friend.server_id);
        packet.Read(out friend.channel_id);
        packet.Read(out friend.room_id);
        ReadFriendLook(packet, ref friend);
        packet.Read(out friend.friend_facebook_uid);
        // TryAdd leaves an entry that already has this name unchanged, so a repeated notice has no
        // effect.
        lobbyuserData.kx_friend.TryAdd(friend.nickname, friend);
    }

    void GameServer_Messenger_Ex_Remove_Friend_Notice(Packet packet)
    {
        packet.Read(out string nickname);
        // Remove returns false for an unknown name, and then nothing is redrawn.
        if (lobbyuserData.kx_friend.Remove(nickname))
            ShowFriends();
    }

    /// <summary>A member has joined the clan or changed the channel.</summary>
    void GameServer_Messenger_Ex_AddClanMember_Notice(Packet packet)
    {
        var member = new ClanMemberItem();
        packet.Read(out member.nickName);
        packet.Read(out byte _);
        packet.Read(out member.serverID);
        packet.Read(out member.channelID);
        packet.Read(out member.roomID);
        // Assigning by name adds a new member or replaces the old entry, so joining and changing
        // the channel need no separate cases.
        OwnClan.clan_member[member.nickName] = member;
        VisibleScreen<Lobby_EnterRoomUI>()?.UserData_ClanChange(member.nickName, OwnClan.clan_name);
    }

    /// <summary>A friend has changed their name. All later messages use the new one.</summary>
    void GameServer_Messenger_Ex_CodeNameChange_Notice(Packet packet)
    {
        const byte success = 0;
        packet.Read(out byte result);
        packet.Read(out string before);
        packet.Read(out string after);
        // The result is checked first, so a failed change never reaches Remove and the friend
        // stays under the old name.
        if (result != success || !lobbyuserData.kx_friend.Remove(before, out var friend))
            return;

        ChattingManager.instance.RenamePartner(before, after);
        VisibleScreen<LobbyTopUI>()?.chattingObj.RenamePartner(before, after);
        // The key and the nickname inside the entry must change together, because later notices
        // find a friend by key while the rows use the nickname.
        lobbyuserData.kx_friend[after] = friend with { nickname = after };
        // If the friends are visible, this requests the list again.
        const int friendsTab = 1;
        // ToggleTab returns at once if the toggle of the friends tab is off, so a player on
        // another tab isn't moved.
        VisibleScreen<LobbyFriendsUI>()?.ToggleTab(friendsTab);
    }
}
