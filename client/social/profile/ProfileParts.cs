namespace Ironveil.Client;

/// <summary>The six messages that answer the wish for a profile, in any order. A part that has not come yet is null.</summary>
public sealed class ProfileParts
{
    public ProfileFigures? figures;

    /// <summary>The country; comes with the figures.</summary>
    public int nCode;

    /// <summary>Serials of what he wears.</summary>
    public long[]? equip_status;

    /// <summary>His character, a DEFINEID of the table Force; comes with what he wears.</summary>
    public ushort wCountry;
    public List<KX_WARE>? ware_info;
    public Dictionary<int, KX_ITEM>? kx_user_item;
    public string? ClanName;
    public ClanRecord? clanRecord;

    public bool AreComplete =>
        figures is not null && equip_status is not null && ware_info is not null && kx_user_item is not null && ClanName is not null && clanRecord is not null;
}
