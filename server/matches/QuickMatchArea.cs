using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Finds a survival match for players who don't choose a room. Players who search at the same time are matched, and
/// bots take the other slots.
/// </summary>
public sealed class QuickMatchArea
{
    /// <summary>How long a room waits for more players before it starts.</summary>
    static readonly TimeSpan WaitingTime = TimeSpan.FromSeconds(4);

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
            ?? Open(channel);
        if (room is null)
            return;

        room.Enter(player);
        // The first message tells the client its room, the second makes it ask who is there.
        player.Send(KX_GAMEROOM_ID_NOTICE, p =>
        {
            p.Write(room.Id);
            p.Write(room.Host!.Player.Account.Nick);
            p.Write(false); // unused
        });
        player.Send(KX_QUICKJOIN_ACK, p => p.Write((byte)0)); // result: success
    }

    Room? Open(Channel channel)
    {
        var settings = new RoomSettings
        {
            Mode = EGameModeType.MODETYPE_SURVIVOR,
            Name = "Quick match",
            Size = GameModes.MaxRoomSize,
            Map = (byte)channel.Random.GetItems(RoomRules.SurvivalMaps, 1)[0],
        };
        if (channel.OpenRoom(settings, isQuick: true) is not { } room)
            return null;

        lobby.Server.Loop.After(WaitingTime, () => Start(room));
        return room;
    }

    void Start(Room room)
    {
        if (!room.HasPeople || room.Match is not null)
            return;

        lobby.BotsOf(room.Channel).Fill(room);
        foreach (var seat in room.Seats)
            seat.Status = StatusType.Ready;

        // The only possible fault here is that the player is alone. That only happens if bots are turned off.
        var fault = room.CheckStart();
        if (fault is null)
            room.Start(lobby.Matches);
        else
            lobby.Server.Loop.After(WaitingTime, () => Start(room));
    }
}
