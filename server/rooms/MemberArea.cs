using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Handles what members do in a room: get ready, change sides and invite others, and what the host does with the
/// members.
/// </summary>
public sealed class MemberArea
{
    const byte SlotIsTaken = 1;
    const int MaxInvitationLength = 100;

    readonly LobbyServer lobby;

    public MemberArea(LobbyServer lobby)
    {
        this.lobby = lobby;
        lobby.On(KX_GAMEREADY_REQ, SetStatus);
        lobby.On(KX_USERLOCATION_REQ, ChangeSlot);
        lobby.On(KX_FORCEDLEAVEROOM_REQ, Kick);
        lobby.On(KX_INVITATION_REQ, Invite);
        lobby.On(KX_PLATFORM_CLAN_TEAMALL_CHANGE_REQ, Shuffle);
    }

    /// <summary>
    /// Two uint8, uint8 status, uint8. Only the status matters; the answer repeats all four. Also sent when a player
    /// leaves the result screen.
    /// </summary>
    static void SetStatus(Player player, Packet packet)
    {
        packet.Read(out byte first);
        packet.Read(out byte second);
        packet.Read(out byte status);
        packet.Read(out byte last);
        if (player.Seat is not { } seat)
            return;

        // Sent from a lobby page just as the match began: the player is entering the match, not returning from it.
        if (seat.IsLoading)
            return;

        // The player has left the result screen.
        if (player.Scene == ClientScene.Match)
        {
            seat.Fighter?.Match.Remove(seat);
            player.StartLoading(ClientScene.Lobby);
            // The client learns this when it asks about the room.
            if (seat.Room.RemoveWithoutClan(player))
            {
                RewardArea.SendRankAndKeys(player);
                return;
            }
        }

        // The server already knows the status of players in a match.
        if ((StatusType)status is not (StatusType.None or StatusType.Ready or StatusType.Inventory or StatusType.Other))
            return;

        seat.Room.SetStatus(seat, (StatusType)status);
        if (player.IsInLobby)
        {
            player.Send(KX_GAMEREADY_ACK, p =>
            {
                p.Write(first);
                p.Write(second);
                p.Write(status);
                p.Write(last);
            });
        }
    }

    /// <summary>uint8 slot.</summary>
    static void ChangeSlot(Player player, Packet packet)
    {
        packet.Read(out byte slot);
        if (player.Seat is { Fighter: null } seat && !seat.Room.Move(seat, slot))
            player.Send(KX_USERLOCATION_ACK, p => p.Write(SlotIsTaken));
    }

    /// <summary>uint16 member.</summary>
    static void Kick(Player player, Packet packet)
    {
        packet.Read(out ushort id);
        if (player.Seat is not { IsHost: true, Room: var room } seat)
            return;

        var other = room.Seats.FirstOrDefault(s => s.Player.Id == id);
        if (other is null || other == seat)
            return;

        // A new rank and new keys are usually sent when the client is back in its room.
        // This player won't return to it, so send them now.
        RewardArea.SendRankAndKeys(other.Player);
        room.Leave(other.Player);
        room.KickedPlayers.Add(other.Player);
        other.Player.Notify(KX_FORCEDLEAVEROOM_ACK);
        // During a match this takes the player back to the lobby.
        if (other.Player.IsInMatch)
            other.Player.StartLoading(ClientScene.Lobby);
    }

    /// <summary>uint16 player, text message.</summary>
    void Invite(Player player, Packet packet)
    {
        packet.Read(out ushort id);
        var message = packet.ReadLine(MaxInvitationLength);
        if (player.Seat?.Room is not { IsListed: true } room)
            return;

        if (lobby.FindPlayer(id) is not { Seat: null } guest || guest.Channel != player.Channel)
            return;

        var channelBots = lobby.BotsOf(room.Channel);
        channelBots.Invite(guest, room);
        // With bots in the teams, friends play on the same side. Alone in a room, they play against each other.
        if (channelBots.CanFill(room))
            room.RememberInviter(guest, player);

        SendInvitation(player, guest, message);
    }

    /// <summary>Tells a player about an invitation to the inviter's room.</summary>
    public static void SendInvitation(Player player, Player guest, string message)
    {
        var room = player.Seat!.Room;
        var settings = room.Settings;
        guest.NotifyUnlessFlooded(Link.Pack(KX_INVITATION_ACK, p =>
        {
            p.Write(room.Id);
            p.Write(player.Account.Nick);
            p.Write(""); // unused
            p.Write(message);
            p.Write(settings.Password);
            p.Write((byte)settings.Mode);
            p.Write(settings.Condition);
            p.Write(settings.Map);
            p.Write((byte)0); // unused
            p.Write(settings.AllowsLateJoining);
            p.Write(false); // unused
        }));
    }

    /// <summary>Only allowed in clan matches; the clients offer it nowhere else.</summary>
    static void Shuffle(Player player, Packet packet)
    {
        if (player.Seat is { IsHost: true, Room: { Match: null, Channel.Type: Channel.ForClans } room })
            room.Shuffle();
    }
}
