using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Client;

/// <summary>The numbers of survival items in messages. Weapons use their own CID.</summary>
public static class SurvivorCodes
{
    public const int First = (int)ALLAROUND_PACKET_ID.Survivor_Get_Bullet;
    public const int NoItem = (int)ALLAROUND_PACKET_ID.Survivor_Non;

    /// <summary>In the order of their codes.</summary>
    static readonly SurvivorItemType[] Kinds =
    [
        Bullet, Potion, Resurrection, Shield, AttackUp, SpeedUp, Stealth, Scarecrow, Reflex, Immune, Stun,
        Rader, EndlessGrenades,
        EndlessAmmo, Changesafezone, Teleport, Nuclear,
    ];

    public static SurvivorItemType KindOf(int code) => code is >= First and < NoItem ? Kinds[code - First] : Non;

    /// <summary>Returns <see cref="NoItem"/> for weapons, boxes and states.</summary>
    public static int CodeOf(SurvivorItemType kind)
    {
        var index = Array.IndexOf(Kinds, kind);
        return index >= 0 ? First + index : NoItem;
    }

    /// <summary>Whether a prize takes one of the player's item slots. Potions and resurrections are only counted.</summary>
    public static bool NeedsSlot(SurvivorItemType kind) =>
        kind is not (Bullet or Potion or Resurrection) && CodeOf(kind) != NoItem;
}
