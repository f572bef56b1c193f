using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Handles the room list and creating, joining and leaving rooms.</summary>
public sealed class RoomArea
{
    const byte Created = 0, NotAllowed = 1, TooManyRooms = 2;

    public RoomArea(LobbyServer lobby)
    {
        lobby.On(KX_ROOMLIST_REQ, List);
        lobby.On(KX_CREATEROOM_REQ, Create);
        lobby.On(KX_ENTERROOM_REQ, Enter);
        lobby.On(KX_LEAVEROOM_REQ, Leave);
        lobby.On(KX_USERLISTINROOM_REQ, SendDetails);
    }

    /// <summary>Why a player can't enter a room. The client knows these numbers.</summary>
    enum EnterFault : byte
    {
        None = 0,
        Other = 1,
        NoSuchRoom = 2,
        WrongPassword = 3,
        IsPlaying = 4,
        IsFull = 6,
        NotAllowed = 11,
    }

    static void List(Player player, Packet packet) => player.Send(KX_ROOMLIST_ACK, p =>
    {
        var rooms = player.Channel?.Rooms.Where(r => r.IsListed).ToArray() ?? [];
        p.Write((ushort)rooms.Length);
        foreach (var room in rooms)
            p.WriteRoom(room);
    });

    /// <summary>See <see cref="RoomSettings.Read"/> for the fields.</summary>
    void Create(Player player, Packet packet)
    {
        var settings = RoomSettings.Read(packet);
        var isAllowed = player is { Seat: null, Channel: { } channel } && IsAllowed(player.Account, settings, channel);
        var room = isAllowed ? player.Channel!.OpenRoom(settings) : null;
        var fault = isAllowed ? TooManyRooms : NotAllowed;
        player.Send(KX_CREATEROOM_ACK, p =>
        {
            p.Write(room is null ? fault : Created);
            p.Write(room?.Id ?? (ushort)0);
        });
        room?.Enter(player);
    }

    static bool IsAllowed(Account host, RoomSettings settings, Channel channel)
    {
        if (settings.Name.Length is 0 or > RoomRules.MaxNameLength
            || settings.Password.Length > RoomRules.MaxPasswordLength)
            return false;

        return settings.Mode.IsPractice()
            || RoomRules.IsOffered(settings.Mode, channel) && channel.AllowsRooms(host);
    }

    /// <summary>int32 unused, text password, uint16 room.</summary>
    static void Enter(Player player, Packet packet)
    {
        packet.Read(out int _);
        packet.Read(out string password);
        packet.Read(out ushort id);
        var room = player.Channel?.FindRoom(id);
        var fault = CheckEntry(player, room, password);
        player.Send(KX_ENTERROOM_ACK, p =>
        {
            p.Write(0); // unused
            p.Write((byte)fault);
            p.Write(0); // unused
        });
        if (fault == EnterFault.None && player.Seat is null)
            room!.Enter(player);
    }

    static EnterFault CheckEntry(Player player, Room? room, string password)
    {
        if (room is null || !room.IsListed)
            return EnterFault.NoSuchRoom;

        if (player.Seat is { } seat)
            return seat.Room == room ? EnterFault.None : EnterFault.Other;

        if (!room.Channel.AllowsRooms(player.Account))
            return EnterFault.NotAllowed;

        if (room.Settings.Password != password && room.Settings.IsPrivate)
            return EnterFault.WrongPassword;

        if (!room.HasPlace)
            return EnterFault.IsFull;

        var canJoin = room.Status == GameRoom_Status.WAITROOM_STATUS
            || room.Settings.AllowsLateJoining && room.Status == GameRoom_Status.GAMINGROOM_STATUS;
        return canJoin ? EnterFault.None : EnterFault.IsPlaying;
    }

    /// <summary>The client waits for an answer even if it was in no room.</summary>
    static void Leave(Player player, Packet packet)
    {
        // Too late: the message that starts the match is already on its way, and the client will follow it.
        if (player.Seat is { IsLoading: true })
            return;

        player.Seat?.Room.Leave(player);
        player.Send(KX_LEAVEROOM_ACK);
    }

    /// <summary>A client that asks about a room it is not in has missed the room's end.</summary>
    static void SendDetails(Player player, Packet packet)
    {
        if (player.Seat?.Room is { } room)
            player.Send(KX_USERLISTINROOM_ACK, p => p.WriteDetails(room));
        else
            player.Send(KX_LEAVEROOM_ACK);
    }
}
