using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The friends list and friend requests.</summary>
public sealed class FriendArea
{
    readonly LocalServer server;

    public FriendArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_MESSENGER_EX_MESSENGER_OPEN, List);
        lobby.On(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_REQ, ListRequests);
        lobby.On(KX_MESSENGER_EX_PROPOSE_FRIEND_REQ, SendRequest);
        lobby.On(KX_MESSENGER_EX_ACCEPT_FRIEND_ACK, AnswerRequest);
        lobby.On(KX_MESSENGER_EX_REMOVEFRIEND_REQ, Remove);
    }

    Friendships Friendships => server.Community.Friendships;

    /// <summary>Friends who are online come first.</summary>
    void List(Player player, Packet packet) => player.Send(KX_MESSENGER_EX_FRIENDLIST_NOTICE, p =>
    {
        var friends = Friendships.Find(player.Account.Friends);
        var rows = friends
            .Select(friend => (Friend: friend, Location: server.LocationOf(friend)))
            .OrderByDescending(row => row.Location.IsOnline);
        p.Write(friends.Count);
        foreach (var (friend, location) in rows)
        {
            p.Write(friend.Nick);
            p.Write((short)(location.IsOnline ? 1 : 0));
            p.Write(location.Server);
            p.Write(location.Channel);
            p.Write((byte)location.Room);
            p.WriteAppearance(friend);
            p.Write(""); // friend_facebook_uid
            p.Write(friend.Country);
            p.Write(friend.ClanName);
        }
    });

    void ListRequests(Player player, Packet packet) => player.Send(KX_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK, p =>
        p.WriteRows(Friendships.Find(player.Account.FriendRequests), sender =>
        {
            p.Write(sender.Nick);
            p.WriteAppearance(sender);
            p.Write(sender.ClanName);
        }));

    /// <summary>Request: text nickname. Of the two answers, the client shows the second one.</summary>
    void SendRequest(Player player, Packet packet)
    {
        packet.Read(out string nick);
        var receiver = server.Accounts.FindNick(nick);
        var result = Friendships.SendRequest(player.Account, receiver);
        player.Send(KX_MESSENGER_EX_PROPOSE_FRIEND_ACK, p => p.Write((int)result));
        player.Send(KX_MESSENGER_REQUEST_USER_FRIEND_ACK, p => p.Write((int)result));
        var isPending = result is Friendships.RequestResult.Sent or Friendships.RequestResult.AlreadySent;
        if (isPending && receiver!.IsBot)
            server.Community.SocialBots.OnFriendRequest(receiver, player.Account);
    }

    /// <summary>
    /// The answer to KX_MESSENGER_EX_ACCEPT_FRIEND_REQ, with which the server asks the player. bool accepts, text
    /// nickname of the sender.
    /// </summary>
    void AnswerRequest(Player player, Packet packet)
    {
        packet.Read(out bool accepts);
        packet.Read(out string nick);
        if (server.Accounts.FindNick(nick) is not { } sender)
            return;

        var areFriends = Friendships.AnswerRequest(player.Account, sender, accepts);
        if (areFriends && sender.IsBot)
            server.Community.SocialBots.OnNewFriend(sender, player.Account);

        if (player.Account.FriendRequests.Contains(sender.Number))
            ShowRequestAgain(player, packet);
    }

    /// <summary>
    /// Called when a request couldn't be accepted because a list is full. The client has already hidden it.
    /// </summary>
    void ShowRequestAgain(Player player, Packet packet)
    {
        // The client has no text for a full list of the other player.
        if (player.Account.Friends.Count >= Friendships.MaxCount)
            player.Send(KX_MESSENGER_REQUEST_USER_FRIEND_ACK,
                p => p.Write((int)Friendships.RequestResult.ListFull));

        ListRequests(player, packet);
    }

    /// <summary>text nickname of a friend, or of a player who sent a request.</summary>
    void Remove(Player player, Packet packet)
    {
        packet.Read(out string nick);
        if (server.Accounts.FindNick(nick) is not { } friend)
            return;

        player.Account.FriendRequests.Remove(friend.Number);
        Friendships.Remove(player.Account, friend);
    }
}
