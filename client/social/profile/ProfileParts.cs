namespace Ironveil.Client;

/// <summary>
/// The six messages that answer a profile request, in any order. A part that hasn't arrived yet is null.
/// </summary>
public sealed class ProfileParts
{
    public ProfileStats? stats;

    /// <summary>The country. It arrives together with the stats.</summary>
    public int nCode;

    /// <summary>The serial numbers of the worn items.</summary>
    public long[]? equip_status;

    /// <summary>The character: a DEFINEID of the table Force. It arrives together with the worn items.</summary>
    public ushort wCountry;
    public List<KX_WARE>? ware_info;
    public Dictionary<int, KX_ITEM>? kx_user_item;
    public string? ClanName;
    public ClanRecord? clanRecord;

    public bool AreComplete =>
        stats is not null && equip_status is not null && ware_info is not null && kx_user_item is not null
            && ClanName is not null && clanRecord is not null;
}
