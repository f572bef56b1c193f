namespace Ironveil.Client;

/// <summary>The places of the weapons that a player carries in a match, as keys and messages count them.</summary>
public static class MatchSlot
{
    public const int Primary = 0, Secondary = 1, Melee = 2, Grenade = 3, Smoke = 4, Flash = 5, Count = 6;

    /// <summary>All slots from here on contain grenades.</summary>
    public const int FirstGrenade = Grenade;
}
