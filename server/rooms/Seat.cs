using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Somebody's place in a room.</summary>
public sealed class Seat(Player player, Room room)
{
    public Player Player => player;

    public Room Room => room;

    public byte Slot { get; set; }

    public StatusType Status { get; set; }

    /// <summary>The member's part in the room's match, while there is one.</summary>
    public Fighter? Fighter { get; set; }

    public bool IsHost => room.Host == this;

    public bool IsSpectator => room.Settings.IsForSpectators(Slot);

    public eTEAMFLAG Team => GameModes.TeamOfSlot(Slot);

    /// <summary>Was called into a match and has not arrived yet.</summary>
    public bool IsLoading => this is { Status: StatusType.Loading, Fighter.IsReady: false };
}
