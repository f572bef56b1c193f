namespace Ironveil.Client;

/// <summary>
/// Requests to the lobby server that must not be repeated before their answer. Only one of each kind is made at a time.
/// See <see cref="OpenRequests"/>.
/// </summary>
public enum RequestKind
{
    Purchase,
    CapsuleDraw,
    Repair,
    Sale,
    Dismantling,
    ItemUse,
    Enchantment,
    Attendance,
    Mission,
    SupplyBox,
    BattlePass,
    Mail,
    Coupon,

    /// <summary>Founding a clan, leaving or closing it.</summary>
    ClanMembership,

    /// <summary>Creating a room, joining one, or a quick match.</summary>
    Room,

    /// <summary>Starting the match of a room, or joining it.</summary>
    MatchStart,
}
