using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What players say to their channel and to their room.</summary>
public sealed class ChatArea
{
    /// <summary>Letters of a line.</summary>
    const int LongestLine = 200;

    public ChatArea(LobbyServer lobby)
    {
        lobby.On(KX_CHATINCHANNELALL_REQ, ToChannel);
        lobby.On(KX_CHATINROOMALL_REQ, ToRoom);
    }

    /// <summary>uint8 kind, text.</summary>
    static void ToChannel(Player player, Packet packet)
    {
        if (Read(packet, out var kind) is { } text)
            player.Channel?.Tell(KX_CHATINCHANNELALL_ACK, p => Write(p, player, kind, text));
    }

    /// <summary>The same. Lines of a team in a match go to the team only.</summary>
    static void ToRoom(Player player, Packet packet)
    {
        if (player.Seat is not { } seat || Read(packet, out var kind) is not { } text)
            return;

        var isForTeam = kind is 3 or 4 or 7 or 8;
        var frame = Link.Pack(KX_CHATINROOMALL_ACK, p => Write(p, player, kind, text));
        foreach (var other in seat.Room.Seats)
        {
            if (!isForTeam || other.Team == seat.Team)
                other.Player.Tell(frame);
        }
    }

    static string? Read(Packet packet, out byte kind)
    {
        packet.Read(out kind);
        packet.Read(out string text);
        return text.Length is > 0 and <= LongestLine ? text : null;
    }

    static void Write(Packet packet, Player player, byte kind, string text)
    {
        packet.Write(kind);
        packet.Write(player.Account.Nick);
        packet.Write(text);
    }
}
