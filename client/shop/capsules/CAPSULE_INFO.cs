namespace Ironveil.Client;

/// <summary>One capsule machine.</summary>
public struct CAPSULE_INFO
{
    public ushort capsule_id;
    public byte capsule_type;

    /// <summary>Takes coins that were bought with cash, not with SP.</summary>
    public bool iscash;
    public byte level;
    public ushort capsule_total_count;

    /// <summary>Capsules left.</summary>
    public ushort current_capsule_count;

    /// <summary>Coins for a draw.</summary>
    public byte use_coin_count;

    /// <summary>Coins for a shake.</summary>
    public byte shake_use_coin_count;
    public ushort shake_count;
    public ushort show_number;
    public byte subitem_count;
    public List<SUB_CAPSULE_INFO> sub_capsule_info;
}

/// <summary>One prize of a machine.</summary>
public struct SUB_CAPSULE_INFO
{
    /// <summary>1 and 4 are weapons, all others consumables.</summary>
    public byte type;
    public byte rare;
    public uint cid;

    /// <summary>Days of use.</summary>
    public ushort day;

    /// <summary>Prizes left.</summary>
    public ushort count;
}

/// <summary>A prize that was won. Its kind says which of the fields were sent.</summary>
public struct CAPSULE_RESULT_INFO
{
    /// <summary>1 and 4 are weapons, 2 and 3 consumables.</summary>
    public byte itemType;

    /// <summary>4 for a consumable that runs out, 6 for a counted one.</summary>
    public byte web_Type;
    public uint web_ID;
    public long item_serial;
    public string item_code;

    /// <summary>Days that the player now has it for.</summary>
    public uint totalDay;

    /// <summary>Days that the prize added to these.</summary>
    public short web_AddDay;
    public ushort item_AddDay;
}
