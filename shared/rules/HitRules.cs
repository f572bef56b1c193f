namespace Ironveil.Client;

/// <summary>Damage by shots and knives. Players' clients and the server's bots use the same rules.</summary>
public static class HitRules
{
    /// <summary>
    /// Sent in place of damage or hit points if there was no damage. Any other value below 0 means that no hit points
    /// are left.
    /// </summary>
    public const int NoDamage = -1;

    /// <summary>The fraction of the damage that a player with auto fire does.</summary>
    public const float AutoFire = 0.6f;

    /// <summary>Sniper rifles do more damage than their table value, and twice as much to the head.</summary>
    const float Sniper = 1.1f;

    /// <summary>The damage that a weapon does to a part of the body.</summary>
    /// <param name="group">See <see cref="WeaponGroups"/>.</param>
    /// <param name="damage">The column DAMAGE of the weapon.</param>
    /// <param name="armour">That of the target.</param>
    /// <param name="share">The fraction of the damage that is done at all.</param>
    public static int Damage(int group, int damage, HitBox.Part part, in Armour armour, float share = 1)
    {
        if (group != WeaponGroups.SniperRifle)
            return UsualDamage(damage, part, armour, share);

        var baseDamage = part == HitBox.Part.Head ? damage * 2 : damage;
        return (int)(UsualDamage(baseDamage, part, armour, share) * Sniper);
    }

    static int UsualDamage(int damage, HitBox.Part part, in Armour armour, float share)
    {
        var remaining = damage * ShareOf(part) * (1 - 0.01f * armour[part]) * share;
        // Even the best armour must not heal.
        return Math.Max(0, (int)remaining);
    }

    /// <summary>The fraction of a weapon's damage that a part of the body takes.</summary>
    static float ShareOf(HitBox.Part part) => part switch
    {
        HitBox.Part.Head => 0.8f,
        HitBox.Part.Body => 0.55f,
        HitBox.Part.Arm => 0.3f,
        HitBox.Part.Leg => 0.25f,
        _ => 1,
    };
}
