using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What belongs to one life of a player or bot. Each life gets a new object.</summary>
/// <param name="start">When it began, by <see cref="Loop.Time"/>.</param>
public sealed class Life(double start)
{
    public double Start => start;

    public int HitPoints { get; set; } = Fighter.FullHealth;

    public bool IsCrouched { get; set; }

    public bool IsWalking { get; set; }

    /// <summary>
    /// The <see cref="MatchSlot"/> of the weapon in the hand. Every life starts with the primary one.
    /// </summary>
    public int WeaponSlot { get; set; }

    /// <summary>
    /// The primary weapon that was taken from a dead player, instead of that of the loadout. Not used in survival,
    /// where all guns are found.
    /// </summary>
    public string? TakenWeapon { get; set; }

    /// <summary>The latest requests of the player's client for a weapon, and when each one arrived last.</summary>
    public List<(byte[] Fields, double Time)> WeaponRequests { get; } = [];

    /// <summary>The enemies who have hit the player.</summary>
    public HashSet<Fighter> HitBy { get; } = [];

    /// <summary>The player is blinded by a flash grenade until this time.</summary>
    public double BlindUntil { get; set; }
}
