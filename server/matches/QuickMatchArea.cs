using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Finds a survival match for players who don't choose a room. Players who search at the same time are matched, and
/// bots take the other slots.
/// </summary>
public sealed class QuickMatchArea
{
    /// <summary>
    /// The text that tells a player how long the match waits for friends. The client fills in the seconds.
    /// </summary>
    const int FriendsText = 4257;

    /// <summary>The text that tells a player why friends in other channels don't join.</summary>
    const int OtherChannelText = 4258;

    /// <summary>
    /// How long a room waits while friends of its players are free in the same channel, in seconds.
    /// </summary>
    const int TimeForFriends = 15;

    /// <summary>How long a room waits for more players in any case.</summary>
    static readonly TimeSpan WaitingTime = TimeSpan.FromSeconds(4);

    static readonly TimeSpan Second = TimeSpan.FromSeconds(1);

    readonly LobbyServer lobby;

    public QuickMatchArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(KX_PLATFORM_QUICKMATCH_CHECK_REQ, (player, _) =>
            player.Send(KX_PLATFORM_QUICKMATCH_CHECK_ACK, p => p.Write(player is { Channel: not null, Seat: null })));
        lobby.On(KX_SEARCHINSERVER_REQ, Search);
    }

    void Search(Player player, Packet packet)
    {
        if (player is not { Seat: null, Channel: { } channel })
            return;

        var room = channel.Rooms.FirstOrDefault(r => r is { IsQuick: true, HasPlayed: false, IsFull: false })
            ?? Open(channel, player);
        if (room is null)
            return;

        room.Enter(player);
        // The next match of all players is on another map, no matter who opens the room.
        player.Account.LastSurvivalMap = room.Settings.Map;
        // The first message tells the client its room, the second makes it ask who is there.
        player.Send(KX_GAMEROOM_ID_NOTICE, p =>
        {
            p.Write(room.Id);
            p.Write(room.Host!.Player.Account.Nick);
            p.Write(false); // unused
        });
        player.Send(KX_QUICKJOIN_ACK, p => p.Write((byte)0)); // result: success
        if (HasFreeFriend(player))
            player.Send(KX_ENTIREMSG_NOTICE, p => p.Write($"$${FriendsText}$${TimeForFriends}"));
        else if (HasFriendElsewhere(player))
            player.Send(KX_ENTIREMSG_NOTICE, p => p.Write($"$${OtherChannelText}"));
    }

    /// <summary>Whether a friend could still join.</summary>
    bool HasFreeFriend(Player player) => FriendsInChannel(player).Any(friend => friend.Seat is null);

    /// <summary>
    /// Whether a friend in another channel isn't in a match. They may have pressed START as well, and wait in a room.
    /// </summary>
    bool HasFriendElsewhere(Player player) => OnlineFriends(player).Any(friend =>
        friend.Channel is not null && friend.Channel != player.Channel && friend.Seat?.Room.Match is null);

    IEnumerable<Player> FriendsInChannel(Player player) =>
        OnlineFriends(player).Where(friend => friend.Channel == player.Channel);

    /// <summary>Bots don't search for matches, so they are left out.</summary>
    IEnumerable<Player> OnlineFriends(Player player) => lobby.Server.Community.Friendships
        .Find(player.Account.Friends)
        .Select(lobby.Server.FindPlayer)
        .OfType<Player>()
        .Where(friend => !friend.IsBot);

    /// <summary>
    /// The maps for a new room: not the opener's last one, and those that the fewest friends who may join played last.
    /// </summary>
    MAP_INDEX[] MapsFor(Player opener)
    {
        var lastMaps = FriendsInChannel(opener).Select(friend => friend.Account.LastSurvivalMap).ToList();
        return RoomRules.SurvivalMaps
            .Where(map => (byte)map != opener.Account.LastSurvivalMap)
            .GroupBy(map => lastMaps.Count(last => last == (byte)map))
            .MinBy(group => group.Key)!
            .ToArray();
    }

    Room? Open(Channel channel, Player opener)
    {
        var settings = new RoomSettings
        {
            Mode = EGameModeType.MODETYPE_SURVIVOR,
            Name = "Quick match",
            Size = GameModes.MaxRoomSize,
            Map = (byte)channel.Random.GetItems(MapsFor(opener), 1)[0],
        };
        if (channel.OpenRoom(settings, isQuick: true) is not { } room)
            return null;

        var latestStart = lobby.Server.Loop.Time + TimeForFriends;
        lobby.Server.Loop.After(WaitingTime, () => Start(room, latestStart));
        return room;
    }

    void Start(Room room, double latestStart)
    {
        if (!room.HasPeople || room.Match is not null)
            return;

        var isWaiting = lobby.Server.Loop.Time < latestStart && room.Seats.Any(seat => HasFreeFriend(seat.Player));
        if (isWaiting)
        {
            lobby.Server.Loop.After(Second, () => Start(room, latestStart));
            return;
        }

        lobby.BotsOf(room.Channel).Fill(room);
        foreach (var seat in room.Seats)
            seat.Status = StatusType.Ready;

        // The only possible fault here is that the player is alone. That only happens if bots are turned off.
        var fault = room.CheckStart();
        if (fault is null)
            room.Start(lobby.Matches);
        else
            lobby.Server.Loop.After(WaitingTime, () => Start(room, latestStart));
    }
}
