using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A part of a game server. Its players see each other and each other's rooms.</summary>
public sealed class Channel(byte number, int type, LocalServer server)
{
    public const int MaxPlayers = 300;

    /// <summary>The maximum number of rooms, since friend lists have one byte for the room.</summary>
    public const int MaxRooms = 255;

    /// <summary>The type of channels for clans only.</summary>
    public const int ForClans = (int)CHANNEL_TYPE.CT_CLAN_CHANNEL;

    /// <summary>The type of channels for low ranks only.</summary>
    public const int ForRookies = (int)CHANNEL_TYPE.CT_RANK_CHANNEL;

    readonly List<Player> players = [];
    readonly SortedDictionary<ushort, Room> rooms = [];

    /// <summary>Position in the list, starting at 1.</summary>
    public byte Number => number;

    /// <summary>0 for everybody, <see cref="ForClans"/> or <see cref="ForRookies"/>.</summary>
    public int Type => type;

    /// <summary>True for the clan channel, and for every channel of the clan server.</summary>
    public bool NeedsClan { get; init; }

    /// <summary>
    /// Whether a player may create and join rooms. Those who have lost their clan are in the clan channel until their
    /// client leaves it.
    /// </summary>
    public bool AllowsRooms(Account account) => type != ForClans || account.ClanName.Length > 0;

    public Catalogue Catalogue => server.Catalogue;

    public Random Random => server.Random;

    public string Name => $"Channel {number}";

    public IReadOnlyList<Player> Players => players;

    /// <summary>Rooms by number.</summary>
    public IEnumerable<Room> Rooms => rooms.Values;

    public int RoomCount => rooms.Count;

    public bool IsFull => players.Count >= MaxPlayers;

    public Room? FindRoom(ushort id) => rooms.GetValueOrDefault(id);

    public void Enter(Player player)
    {
        Notify(KX_ENTERCHANNEL_NOTICE, p => WriteNewcomer(p, player));
        players.Add(player);
        player.Channel = this;
    }

    /// <summary>Removes a player from the channel and its rooms.</summary>
    public void Leave(Player player)
    {
        player.Seat?.Room.Leave(player);
        players.Remove(player);
        player.Channel = null;
        Notify(KX_LEAVECHANNEL_NOTICE, p => p.Write(player.Id));
    }

    /// <summary>Opens a room. Returns null if there are too many.</summary>
    public Room? OpenRoom(RoomSettings settings, bool isQuick = false)
    {
        if (rooms.Count >= MaxRooms)
            return null;

        ushort id = 1;
        while (rooms.ContainsKey(id))
            id++;

        return rooms[id] = new Room(this, id, settings) { IsQuick = isQuick };
    }

    public void RemoveRoom(Room room) => rooms.Remove(room.Id);

    /// <summary>
    /// Sends a message to everybody who is looking at the lobby. The others request the data again when they return.
    /// </summary>
    public void Notify(Message message, Action<Packet> write)
    {
        byte[]? frame = null;
        foreach (var player in players)
        {
            if (player is { IsBot: false, IsInLobby: true })
                player.Notify(frame ??= Link.Pack(message, write));
        }
    }

    static void WriteNewcomer(Packet packet, Player player)
    {
        packet.Write(false); // woman
        packet.Write(player.Account.Nick);
        packet.Write(player.Account.NameColour);
        packet.Write(player.Id);
        packet.WriteInts(player.Account.Emblem, player.Account.Title, 0); // emblem_id, title_id, emblem_effect
        packet.WriteNoLetterColours();
    }
}
