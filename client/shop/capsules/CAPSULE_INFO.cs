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
    public byte type;
    public byte rare;
    public uint cid;

    /// <summary>Days of use.</summary>
    public ushort day;

    /// <summary>Prizes left.</summary>
    public ushort count;
}
