namespace Ironveil.Client;

/// <summary>Damage by shots and explosions.</summary>
public static class HitRules
{
    /// <summary>
    /// Sent in place of damage or hit points if there was no damage. Any other value below 0 means that no hit points
    /// are left.
    /// </summary>
    public const int NoDamage = -1;

    /// <summary>The fraction of a weapon's damage for each body part.</summary>
    public const float Head = 0.8f, Body = 0.55f, Arm = 0.3f, Leg = 0.25f;
}
