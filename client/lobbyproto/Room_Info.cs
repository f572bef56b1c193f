namespace Ironveil.Client;

/// <summary>
/// A room of the channel. This is a struct, and the list, its rows and the selection each have a copy.
/// </summary>
public struct Room_Info
{
    public ushort room_id;

    /// <summary>An <see cref="EGameModeType"/>.</summary>
    public byte game_type;

    [Unused] public bool super;
    [Unused] public byte color_index;
    public string room_name;

    /// <summary>The nickname of the host.</summary>
    public string captain;
    [Unused] public string color_captain;
    public byte currentuser_count;
    public byte maxuser_count;

    /// <summary>Whether it has a password.</summary>
    public bool room_private;

    /// <summary>A <see cref="GameRoom_Status"/>.</summary>
    public byte room_status;

    /// <summary>Whether a running match can be joined.</summary>
    public bool room_intrude;
    [Unused] public bool room_teamswap;
    [Unused] public int captain_emblem_id;
    [Unused] public int captain_title_id;
    [Unused] public byte captain_rainbow_type;

    /// <summary>Always 0. A host's name has a single colour in the list.</summary>
    [Unused] public int captain_rainbow_count;
    public uint[] captain_rainbow_color = new uint[5];
    public int[] captain_rainbow_pos = new int[5];

    /// <summary>The number of spectators.</summary>
    [Unused] public byte obs_num;
    [Unused] public byte obs_max;
    [Unused] public bool obs_has_pass;

    public bool autoFire;

    public Room_Info() => room_name = captain = color_captain = "";
}
