namespace Ironveil.Client;

/// <summary>The grenades and their effects. The names are those of the weapons.</summary>
public static class GrenadeRules
{
    public const string Frag = "M67_Grenade", Smoke = "M18_Smoke", Flash = "Flashbang";

    /// <summary>
    /// The monkey and the sheep explode on impact, and the skull after a delay. The sheep then also releases gas.
    /// </summary>
    public const string Monkey = "MONKEY M67 Grenade", Sheep = "SHEEP M67_Grenade",
        Skull = "DEATH SKULL M67_Grenade";

    /// <summary>The radius of an explosion in metres.</summary>
    public const float Radius = 7, MonkeyRadius = 1.3f * Radius;

    /// <summary>The damage for each metre that a target is inside the radius.</summary>
    public const float DamagePerMetre = 50;

    /// <summary>The fraction of its horizontal speed that a grenade keeps when it lands.</summary>
    public const float LandingSpeed = 0.55f;

    /// <summary>How often the sheep's gas does damage.</summary>
    public const int GasTicks = 40;

    /// <summary>The damage that the gas does each time.</summary>
    public const int GasDamage = 3;

    /// <summary>Seconds from one damage to the next.</summary>
    public const float GasInterval = 0.1f;

    /// <summary>The radius of a flash in metres.</summary>
    public const float FlashRange = 21;

    /// <summary>The seconds of blindness for each metre inside that radius.</summary>
    public const float BlindnessPerMetre = 0.12f;

    /// <summary>A flash has less effect if it is further than this from the line of sight, in degrees.</summary>
    public const float FlashView = 60;

    /// <summary>The grenades of the event mode. The last three must be bought.</summary>
    public static readonly string[] EventGrenades = [Frag, Monkey, Sheep, Skull];
}
