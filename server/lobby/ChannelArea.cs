using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The channels of a game server, and the way into one.</summary>
public sealed class ChannelArea
{
    const int Full = 1;

    readonly LobbyServer lobby;

    public ChannelArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(104, List);
        lobby.On(110, Enter);
        lobby.On(200, Leave);
        lobby.On(204, ListPlayers);
    }

    void List(Player player, Packet packet) => player.Send(105, p =>
    {
        p.Write((byte)lobby.Channels.Count);
        foreach (var channel in lobby.Channels)
        {
            p.Write(channel.Name);
            p.Write((ushort)channel.Players.Count);
            p.Write((ushort)Channel.MostPlayers);
            p.Write(channel.Type);
        }
    });

    /// <summary>uint8 place in the list, from 1.</summary>
    void Enter(Player player, Packet packet)
    {
        packet.Read(out byte number);
        var channel = lobby.Channels.FirstOrDefault(c => c.Number == number);
        // Lists leave out whoever has no name, and the client counts on that.
        var isOpen = player.Account.HasName && channel is not null && (channel == player.Channel || !channel.IsFull);
        if (isOpen && channel != player.Channel)
        {
            player.Channel?.Leave(player);
            channel!.Enter(player);
            lobby.CrowdOf(channel).Wake();
        }

        player.Send(111, p =>
        {
            p.WriteInts(isOpen ? 0 : Full, channel?.Type ?? 0);
            p.Write(isOpen);
        });
        // From the title the client goes on to the lobby's scene.
        if (isOpen && player.Scene == ClientScene.Title)
            player.Loads(ClientScene.Lobby);
    }

    void Leave(Player player, Packet packet)
    {
        player.Channel?.Leave(player);
        player.Send(201);
    }

    /// <summary>uint8 channel, bool whether the answer says which room each player is in.</summary>
    void ListPlayers(Player player, Packet packet)
    {
        packet.Read(out byte _);
        packet.Read(out bool hasRooms);
        var others = player.Channel?.Players ?? [];
        player.Send(205, p =>
        {
            p.Write((ushort)0);
            p.Write((ushort)others.Count);
            foreach (var other in others)
            {
                p.Write(other.Id);
                p.Write(other.Account.Nick);
                p.Write("");
                p.Write(false);
                if (hasRooms)
                    p.Write(other.Seat?.Room.Id ?? (ushort)0);

                p.WriteInts(other.Account.Emblem, other.Account.Title, 0);
                p.WriteNoRainbow();
            }
        });
        player.Shows(ClientScene.Lobby);
    }
}
