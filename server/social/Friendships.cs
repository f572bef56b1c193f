using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The friendships between players. Players who are online are told about every change, on any game server.
/// </summary>
public sealed class Friendships
{
    /// <summary>The maximum number of friends, and of pending requests.</summary>
    public const int MaxCount = 100;

    readonly LocalServer server;

    public Friendships(LocalServer server)
    {
        this.server = server;
        // The client ignores the last byte of this message.
        server.PlayerEntered += player =>
            NotifyFriends(player.Account, KX_MESSENGER_EX_LOGIN_NOTICE, player.Account.Nick, p => p.Write((byte)0));
        server.PlayerLeft += player =>
            NotifyFriends(player.Account, KX_MESSENGER_EX_LOGOUT_NOTICE, player.Account.Nick);
        server.Accounts.Renamed += (account, oldNick) =>
            NotifyFriends(account, KX_MESSENGER_EX_CODENAMECHANGE_NOTICE, oldNick, p => p.Write(account.Nick));
        server.Accounts.Deleting += account =>
        {
            foreach (var friend in Find(account.Friends))
                Remove(account, friend);
        };
    }

    /// <summary>The result of a friend request. The client knows these numbers.</summary>
    public enum RequestResult
    {
        Sent = 1,
        NoSuchPlayer = -1,
        Refused = -2,
        AlreadyFriends = -3,
        ListFull = -4,
        AlreadySent = -5,
        TooManyRequests = -6,
    }

    /// <summary>Returns the accounts with these numbers, without deleted ones.</summary>
    public List<Account> Find(IEnumerable<int> numbers) => [.. numbers.Select(server.Accounts.Find).OfType<Account>()];

    public RequestResult SendRequest(Account sender, Account? receiver)
    {
        if (receiver is null)
            return RequestResult.NoSuchPlayer;

        receiver.FriendRequests.RemoveAll(number => server.Accounts.Find(number) is null);
        var result = CheckRequest(sender, receiver);
        if (result != RequestResult.Sent)
            return result;

        receiver.FriendRequests.Add(sender.Number);
        server.FindPlayer(receiver)?.Notify(KX_MESSENGER_EX_ACCEPT_FRIEND_REQ, p => p.Write(sender.Nick));
        return result;
    }

    static RequestResult CheckRequest(Account sender, Account receiver)
    {
        if (receiver == sender || !sender.HasName)
            return RequestResult.Refused;

        if (sender.Friends.Contains(receiver.Number))
            return RequestResult.AlreadyFriends;

        if (sender.Friends.Count >= MaxCount)
            return RequestResult.ListFull;

        if (receiver.FriendRequests.Contains(sender.Number))
            return RequestResult.AlreadySent;

        return receiver.FriendRequests.Count >= MaxCount ? RequestResult.TooManyRequests : RequestResult.Sent;
    }

    /// <summary>
    /// Answers a pending request. Returns whether the players are friends now. While one of their lists is full, an
    /// accepted request stays, so that it can be accepted again later.
    /// </summary>
    public bool AnswerRequest(Account receiver, Account sender, bool accepts)
    {
        var isListFull = receiver.Friends.Count >= MaxCount || sender.Friends.Count >= MaxCount;
        if (accepts && isListFull)
            return false;

        var wasPending = receiver.FriendRequests.Remove(sender.Number);
        if (!wasPending || !accepts)
            return false;

        // Both players may have sent a request.
        sender.FriendRequests.Remove(receiver.Number);
        Add(receiver, sender);
        Add(sender, receiver);
        // The client doesn't redraw its list after the notice about a new friend. This message makes it load again.
        server.FindPlayer(sender)?.Notify(KX_MESSENGER_EX_PROPOSE_FRIEND_ACK, p => p.Write((int)RequestResult.Sent));
        return true;
    }

    /// <summary>Adds a friend to one player's list, and tells that player.</summary>
    void Add(Account owner, Account friend)
    {
        owner.Friends.Add(friend.Number);
        var location = server.LocationOf(friend);
        server.FindPlayer(owner)?.Notify(KX_MESSENGER_EX_ADDFRIEND_NOTICE, p =>
        {
            p.Write(friend.Nick);
            p.Write(location.IsOnline);
            p.Write(location.Server);
            p.Write(location.Channel);
            p.Write(location.Room);
            p.WriteAppearance(friend);
            p.Write(""); // friend_facebook_uid
            p.Write(""); // the clan's name, which the client ignores
        });
    }

    /// <summary>Ends a friendship on both sides.</summary>
    public void Remove(Account one, Account other)
    {
        RemoveFromList(one, other);
        RemoveFromList(other, one);
    }

    void RemoveFromList(Account owner, Account friend)
    {
        if (owner.Friends.Remove(friend.Number))
            server.FindPlayer(owner)?.Notify(KX_MESSENGER_EX_REMOVE_FRIEND_NOTICE, p => p.Write(friend.Nick));
    }

    /// <summary>Sends a notice about a player to all friends who are online.</summary>
    /// <param name="writeRest">Writes the fields after the nickname.</param>
    void NotifyFriends(Account account, Message notice, string nick, Action<Packet>? writeRest = null)
    {
        foreach (var friend in Find(account.Friends))
        {
            server.FindPlayer(friend)?.Notify(notice, p =>
            {
                p.Write((byte)0); // result: success
                p.Write(nick);
                writeRest?.Invoke(p);
            });
        }
    }
}
