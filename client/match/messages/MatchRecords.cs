namespace Ironveil.Client;

/// <summary>
/// A member of the current room. It contains everything that the server sends about them, and the game uses only a part
/// of that. This is a struct: copy it, change it, and store it again.
/// </summary>
public struct KX_GAMEROOM_USERINFO
{
    /// <summary>
    /// The slot in the room: odd is blue, even is red. From 12 on it is a spectator, if the room has spectators.
    /// </summary>
    public byte pos;

    /// <summary>The key in the room's member table, and the id of the player's character.</summary>
    public ushort id;
    public string nickname;
    public string color_nickname;
    public string clan_name;
    [Unused] public string color_clan_name;
    [Unused] public byte clan_mark_pos;
    [Unused] public string clan_mark;
    public byte rank;
    [Unused] public bool redcap;
    [Unused] public ushort force_define_id;
    [Unused] public uint team_kill;
    [Unused] public uint total_game;
    [Unused] public byte out_rate;
    public bool captain;

    /// <summary>A <see cref="StatusType"/>.</summary>
    public byte ready;
    [Unused] public bool client_loading;
    [Unused] public int kick_count;
    public int emblem_id;
    public int title_id;
    public int emblem_effect;
    [Unused] public byte rainbow_type;

    /// <summary>The number of coloured letters in the name. The next two arrays have an entry for each.</summary>
    [Unused] public int rainbow_count;
    public uint[] rainbow_color = new uint[5];
    public int[] rainbow_pos = new int[5];
    public bool team_viproom;
    public bool double_up;
    [Unused] public bool pcbang;
    [Unused] public string crosshair;
    public bool pickup_weapon;
    public bool change_speed;
    [Unused] public bool headshotpoint_5;
    public bool prevent_teamkill;
    [Unused] public bool silverbullet;
    [Unused] public bool zombie_cry;
    [Unused] public bool mad_eye;
    [Unused] public bool envoy_eyes;
    [Unused] public bool undead_speedup;
    [Unused] public bool strong_eyes;
    [Unused] public bool angel_wing;
    [Unused] public bool quick_rescue;
    [Unused] public bool undead_driller;
    public bool prevent_deathpenalty;
    public bool point_x2;
    public bool add_type;
    [Unused] public ushort spray_id;
    [Unused] public ushort disguise_character;
    [Unused] public ushort id_in_room;

    /// <summary>Not a country, but the UNIQUEID of the character in the table Force.</summary>
    public ushort country;

    /// <summary>The loadout in use, an <see cref="Inventory.TypeValue"/>.</summary>
    public byte character_type;
    [Unused] public byte league_rank;
    [Unused] public byte league_placement_grade;
    public ushort equip_weapon_count;
    public List<KX_EQUIP_WEAPON_INFO> kx_equip_weapon_info = [];

    /// <summary>The CIDs of the worn items in the table Equipitems; 0 for an empty slot.</summary>
    public int[] character_equip_itemcode = new int[20];

    /// <summary>The number of used entries in the next field.</summary>
    [Unused] public uint buff_count;
    public int[] buffitem_define_id = new int[10];

    /// <summary>The country code.</summary>
    public int nCode;

    public KX_GAMEROOM_USERINFO()
    {
        nickname = color_nickname = clan_name = color_clan_name = clan_mark = crosshair = "";
    }
}

/// <summary>
/// A loadout of a member: 19 fields and 42 bytes in the message, in this order. The unique ids are CIDs of the table
/// Weapon; 0 for an empty slot.
/// </summary>
public struct KX_EQUIP_WEAPON_INFO
{
    public ushort primary_unique_id;
    public ushort primary_enchant_grade;
    [Unused] public ushort primary_enchant_2nd_level;
    [Unused] public ushort primary_enchant_2nd_category;
    [Unused] public ushort primary_recoil_fix_value;
    [Unused] public int primary_bullet_mark_type;
    public ushort secondary_unique_id;
    public ushort secondary_enchant_grade;
    [Unused] public ushort secondary_enchant_2nd_level;
    [Unused] public ushort secondary_enchant_2nd_category;
    [Unused] public ushort secondary_recoil_fix_value;
    [Unused] public int secondary_bullet_mark_type;
    public ushort throw1_unique_id;
    public ushort throw2_unique_id;
    public ushort throw3_unique_id;
    public ushort melee_unique_id;
    public ushort melee_enchant_grade;
    [Unused] public ushort melee_enchant_2nd_level;
    [Unused] public ushort melee_enchant_2nd_category;
}
