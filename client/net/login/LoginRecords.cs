namespace Ironveil.Client;

// What the session and game servers tell at login. All are values: a list or map holds its own copy, so a changed one
// is stored back. Fields stand in the order of the wire; those marked "made here" do not travel.

/// <summary>One game server of the server list.</summary>
public struct KX_SERVER
{
    /// <summary>Only servers of type 0 are chosen automatically.</summary>
    public byte server_type;
    public ushort server_number;
    public ushort user_count;
    public ushort max_user;
    public string server_name;
}

/// <summary>One channel of a game server.</summary>
public struct KX_CHANNEL
{
    public string channel_name;
    public ushort current_user_count;
    public ushort max_user_count;

    /// <summary>A <see cref="CHANNEL_TYPE"/>.</summary>
    public int channel_type;
}

/// <summary>One player in the channel.</summary>
public struct KX_CHANNELUSER
{
    public ushort id;
    public string nickname;
    public string color_codename;
    public bool woman;
    public ushort room_id;
    public int emblem_id;
    public int title_id;
    public int emblem_effect;
    public byte rainbow_type;

    /// <summary>Used entries of the two arrays, at most 5.</summary>
    public int rainbow_count;
    public int[] rainbow_pos = new int[5];
    public uint[] rainbow_color = new uint[5];

    /// <summary>Made here.</summary>
    public bool has_clan;

    public KX_CHANNELUSER()
    {
        nickname = "";
        color_codename = "";
    }
}

/// <summary>An owned weapon or piece of equipment, kept by its serial.</summary>
public struct KX_ITEM
{
    public int iasn;

    /// <summary>Key of the tables Weapon and Equipitems.</summary>
    public string itemcode;
    public int duration;

    /// <summary>Days; 15000 never runs out.</summary>
    public ushort timeleft;
    public byte enchant_grade;
    public byte enchant_grade2;
    public byte enchant_type;
    public byte itemvalue;
    public int bulletmark;
    public string missionf;
}

/// <summary>One loadout.</summary>
public struct KX_WARE
{
    public int iwsn;

    /// <summary>Item serials of the 17 slots, 0 for an empty one.</summary>
    public int[] iware = new int[17];

    /// <summary>Copies of the items in the slots, by serial; made here.</summary>
    public Dictionary<int, KX_ITEM>? ware_info;

    public KX_WARE()
    {
    }

    /// <summary>Empties it with an array and a map of its own; the serial stays.</summary>
    public void create()
    {
        iware = new int[17];
        ware_info = [];
    }
}

/// <summary>A consumable, kept by its code.</summary>
public struct KX_WEBITEM_DATA
{
    public uint item_code;

    /// <summary>Days.</summary>
    public uint item_timeleft;

    /// <summary>One byte on the wire.</summary>
    public uint item_count;
}

/// <summary>An owned character.</summary>
public struct KX_CHARACTER
{
    public int ig_usn;
    public int exp;
    public int win;
    public int lose;
    public int kill;
    public int death;

    /// <summary>DEFINEID of the table Force.</summary>
    public ushort army;
    public ushort skin;

    /// <summary>Serials of the worn pieces, in the low 32 bits; 0 for an empty place.</summary>
    public long[] equip_status = new long[20];
    public string missionf;

    /// <summary>Copies of the worn pieces; made here.</summary>
    public List<KX_ITEM> character_equip_item = [];

    public KX_CHARACTER()
    {
        missionf = "";
    }
}

/// <summary>An owned emblem.</summary>
public struct KX_EMBLEM
{
    public int define_id;
    public bool check;
    public int timeleft;
    public int emblem_effect;
}

/// <summary>An owned title.</summary>
public struct KX_TITLE
{
    public int define_id;
    public bool check;
    public int timeleft;
}

public enum PCBangType
{
    not_pcbang = 0,
    standard_pacbang = 1,
    gold_pcbang = 2,
    premium_pcbang = 3,
    special_premium_pcbang = 4,
}
