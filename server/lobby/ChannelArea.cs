using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The channels of a game server, and entering one of them.</summary>
public sealed class ChannelArea
{
    /// <summary>The reason for every refusal. The client says that the channel is full or for rookies only.</summary>
    const int Full = 1;

    readonly LobbyServer lobby;

    public ChannelArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(KX_CHANNELLIST_REQ, List);
        lobby.On(KX_ENTERCHANNEL_REQ, Enter);
        lobby.On(KX_LEAVECHANNEL_REQ, Leave);
        lobby.On(KX_USERLISTINCHANNEL_REQ, ListPlayers);
    }

    void List(Player player, Packet packet) => player.Send(KX_CHANNELLIST_ACK, p =>
    {
        p.Write((byte)lobby.Channels.Count);
        foreach (var channel in lobby.Channels)
        {
            p.Write(channel.Name);
            p.Write((ushort)lobby.BotsOf(channel).Population);
            p.Write((ushort)Channel.MaxPlayers);
            p.Write(channel.Type);
        }
    });

    /// <summary>Request: uint8 position in the list, starting at 1.</summary>
    void Enter(Player player, Packet packet)
    {
        packet.Read(out byte number);
        var channel = lobby.Channels.FirstOrDefault(c => c.Number == number);
        // The client relies on lists that don't contain players without a name.
        var isAllowed = player.Account.HasName && channel is not null
            && (channel == player.Channel || MayEnter(player, channel));
        if (isAllowed && channel != player.Channel)
        {
            player.Channel?.Leave(player);
            channel!.Enter(player);
            // Filling an empty channel takes a while, so answer first.
            lobby.Server.Loop.After(TimeSpan.Zero, lobby.BotsOf(channel).Start);
        }

        player.Send(KX_ENTERCHANNEL_ACK, p =>
        {
            p.WriteInts(isAllowed ? 0 : Full, channel?.Type ?? 0);
            p.Write(isAllowed);
        });
        // From the title screen, the client continues to the lobby scene.
        if (isAllowed && player.Scene == ClientScene.Title)
            player.StartLoading(ClientScene.Lobby);
    }

    bool MayEnter(Player player, Channel channel)
    {
        if (channel.IsFull || channel.Type == Channel.ForRookies && player.Account.Rank > 0)
            return false;

        if (!channel.NeedsClan || lobby.Server.Community.Clans.Of(player.Account) is not null)
            return true;

        // Players who lose their clan on the clan server can stay there, but not in its clan channel.
        var hasArrived = player.Scene != ClientScene.Title;
        return hasArrived && channel.Type != Channel.ForClans;
    }

    void Leave(Player player, Packet packet)
    {
        player.Channel?.Leave(player);
        player.Send(KX_LEAVECHANNEL_ACK);
    }

    /// <summary>
    /// Request: uint8 channel, bool whether the answer includes each player's room. If not, it is for an invitation
    /// and only lists players without a room.
    /// </summary>
    void ListPlayers(Player player, Packet packet)
    {
        packet.Read(out byte _);
        packet.Read(out bool hasRooms);
        var others = (player.Channel?.Players ?? [])
            .Where(other => hasRooms || other.Seat is null && other != player)
            .ToList();
        player.Send(KX_USERLISTINCHANNEL_ACK, p =>
        {
            p.Write((ushort)0); // unused
            p.Write((ushort)others.Count);
            foreach (var other in others)
            {
                p.Write(other.Id);
                p.Write(other.Account.Nick);
                p.Write(other.Account.NameColour);
                p.Write(false); // woman
                if (hasRooms)
                    p.Write(other.Seat?.Room.Id ?? (ushort)0);

                p.WriteInts(other.Account.Emblem, other.Account.Title, 0); // emblem_id, title_id, emblem_effect
                p.WriteNoLetterColours();
            }
        });
        // The lobby asks for this list once it is loaded.
        player.FinishLoading(ClientScene.Lobby);
    }
}
