namespace Ironveil.Client;

// The data that session and game servers send at login. Fields are in the order of the message; those marked "client
// only" are not sent. All types are structs: to change one in a list or map, store it again.

/// <summary>One game server of the server list.</summary>
public struct KX_SERVER
{
    /// <summary>Only servers of type 0 are chosen automatically.</summary>
    public byte server_type;
    public ushort server_number;
    public ushort user_count;
    public ushort max_user;
    [Unused] public string server_name;
}

/// <summary>A channel of a game server.</summary>
public struct KX_CHANNEL
{
    [Unused] public string channel_name;
    public ushort current_user_count;
    public ushort max_user_count;

    /// <summary>A <see cref="CHANNEL_TYPE"/>.</summary>
    public int channel_type;
}

/// <summary>A player in the channel.</summary>
public struct KX_CHANNELUSER
{
    public ushort id;
    public string nickname;
    public string color_codename;
    [Unused] public bool woman;
    [Unused] public ushort room_id;
    public int emblem_id;
    [Unused] public int title_id;
    public int emblem_effect;
    [Unused] public byte rainbow_type;

    /// <summary>The number of used entries in the two arrays, at most 5.</summary>
    [Unused] public int rainbow_count;
    public int[] rainbow_pos = new int[5];
    public uint[] rainbow_color = new uint[5];

    /// <summary>Client only.</summary>
    [Unused] public bool has_clan;

    public KX_CHANNELUSER()
    {
        nickname = "";
        color_codename = "";
    }
}

/// <summary>A weapon or outfit item of the player, stored by its serial number.</summary>
public struct KX_ITEM
{
    /// <summary>The serial number.</summary>
    public int iasn;

    /// <summary>The key of the tables Weapon and Equipitems.</summary>
    public string itemcode;

    /// <summary>The remaining durability.</summary>
    public int duration;

    /// <summary>In days; 15000 never expires.</summary>
    public ushort timeleft;
    public byte enchant_grade;
    [Unused] public byte enchant_grade2;
    [Unused] public byte enchant_type;
    public byte itemvalue;
    [Unused] public int bulletmark;

    [Unused] public string missionf;
}

/// <summary>One loadout.</summary>
public struct KX_WARE
{
    /// <summary>The serial number of the loadout.</summary>
    public int iwsn;

    /// <summary>
    /// The serial numbers of the items, in the slots of <see cref="LoadoutRules"/>; 0 for an empty slot.
    /// </summary>
    public int[] iware = new int[LoadoutRules.SlotCount];

    /// <summary>Copies of the items in the slots, by serial number. Client only.</summary>
    [Unused] public Dictionary<int, KX_ITEM>? ware_info;

    public KX_WARE()
    {
    }

    /// <summary>Clears it with a new array and map. The serial number stays.</summary>
    public void create()
    {
        iware = new int[LoadoutRules.SlotCount];
        ware_info = [];
    }
}

/// <summary>A consumable, stored by its code.</summary>
public struct KX_WEBITEM_DATA
{
    public uint item_code;

    /// <summary>In days.</summary>
    public uint item_timeleft;

    /// <summary>One byte in the message.</summary>
    public uint item_count;
}

/// <summary>A character of the player.</summary>
public struct KX_CHARACTER
{
    /// <summary>The serial number of the character.</summary>
    public int ig_usn;
    public int exp;
    [Unused] public int win;
    [Unused] public int lose;
    [Unused] public int kill;
    [Unused] public int death;

    /// <summary>A DEFINEID of the table Force.</summary>
    public ushort army;
    [Unused] public ushort skin;

    /// <summary>The serial numbers of the worn items, in the lower 32 bits; 0 for an empty slot.</summary>
    public long[] equip_status = new long[20];

    [Unused] public string missionf;

    /// <summary>Copies of the worn items. Client only.</summary>
    public List<KX_ITEM> character_equip_item = [];

    public KX_CHARACTER()
    {
        missionf = "";
    }
}

/// <summary>An emblem of the player.</summary>
public struct KX_EMBLEM
{
    public int define_id;

    [Unused] public bool check;
    [Unused] public int timeleft;
    [Unused] public int emblem_effect;
}

/// <summary>A title of the player.</summary>
public struct KX_TITLE
{
    public int define_id;

    [Unused] public bool check;
    [Unused] public int timeleft;
}

/// <summary>The kind of internet café ("PC bang") from which the player has signed in. Nothing depends on it.</summary>
public enum PCBangType
{
    not_pcbang = 0,
    standard_pacbang = 1,
    gold_pcbang = 2,
    premium_pcbang = 3,
    special_premium_pcbang = 4,
}
