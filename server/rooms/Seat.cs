using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A member's place in a room.</summary>
public sealed class Seat(Player player, Room room)
{
    public Player Player => player;

    public Room Room => room;

    public byte Slot { get; set; }

    public StatusType Status { get; set; }

    /// <summary>The member's state in the room's match, while there is one.</summary>
    public Fighter? Fighter { get; set; }

    public bool IsHost => room.Host == this;

    public bool IsSpectator => room.Settings.IsForSpectators(Slot);

    public eTEAMFLAG Team => GameModes.TeamOfSlot(Slot);

    /// <summary>The position within the team, starting at 0. Red has the even slots, and blue the odd ones.</summary>
    public int PositionInTeam => Slot / 2;

    /// <summary>True for a bot that a player has invited.</summary>
    public bool IsInvited { get; set; }

    /// <summary>
    /// Whether this is a bot that leaves when others need its slot. The host stays if possible, and so do invited bots,
    /// and friends and clan mates of the players.
    /// </summary>
    public bool CanBeSpared => player.IsBot && !IsHost && !IsInvited
        && !room.Seats.Any(s => !s.Player.IsBot && SocialBots.KnowEachOther(s.Player.Account, player.Account));

    /// <summary>True if the member was sent into a match and has not finished loading.</summary>
    public bool IsLoading => this is { Status: StatusType.Loading, Fighter.IsReady: false };
}
