namespace Ironveil.Client;

/// <summary>One capsule machine.</summary>
public struct CAPSULE_INFO
{
    public ushort capsule_id;
    [Unused] public byte capsule_type;

    /// <summary>Whether it takes coins bought with cash instead of SP.</summary>
    public bool iscash;
    [Unused] public byte level;
    [Unused] public ushort capsule_total_count;

    /// <summary>The number of capsules left.</summary>
    [Unused] public ushort current_capsule_count;

    /// <summary>Coins per draw.</summary>
    [Unused] public byte use_coin_count;

    /// <summary>Coins per shake.</summary>
    [Unused] public byte shake_use_coin_count;
    [Unused] public ushort shake_count;
    [Unused] public ushort show_number;
    public byte subitem_count;
    public List<SUB_CAPSULE_INFO> sub_capsule_info;
}

/// <summary>One prize of a machine.</summary>
public struct SUB_CAPSULE_INFO
{
    /// <summary>1 and 4 are weapons, everything else is a consumable.</summary>
    public byte type;

    /// <summary><see cref="CapsulePrize.RarityOf"/> has the rarity that is displayed.</summary>
    [Unused] public byte rare;
    public uint cid;

    /// <summary>Duration in days.</summary>
    public ushort day;

    /// <summary>The number of prizes left.</summary>
    [Unused] public ushort count;
}

/// <summary>A prize that the player has won. Its kind decides which fields were sent.</summary>
public struct CAPSULE_RESULT_INFO
{
    /// <summary>1 and 4 are weapons, 2 and 3 consumables.</summary>
    public byte itemType;

    /// <summary>4 for a consumable that expires, 6 for a counted one.</summary>
    public byte web_Type;
    public uint web_ID;
    [Unused] public long item_serial;
    public string item_code;

    /// <summary>The total number of days that the player now has it.</summary>
    public uint totalDay;

    /// <summary>The days that this prize added, if it is a consumable.</summary>
    [Unused] public short web_AddDay;

    /// <summary>The days that this prize added, if it is a weapon.</summary>
    public ushort item_AddDay;
}
