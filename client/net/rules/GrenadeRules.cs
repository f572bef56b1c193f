namespace Ironveil.Client;

/// <summary>The grenades and what they do. Names are those of their weapons.</summary>
public static class GrenadeRules
{
    public const string Frag = "M67_Grenade", Smoke = "M18_Smoke", Flash = "Flashbang";

    /// <summary>They go off where they land; gas streams out of the sheep.</summary>
    public const string Monkey = "MONKEY M67 Grenade", Sheep = "SHEEP M67_Grenade";
    public const string Skull = "DEATH SKULL M67_Grenade";

    /// <summary>Metres that a blast reaches.</summary>
    public const float Radius = 7, MonkeyRadius = 9.0999994f;

    /// <summary>For each metre that somebody stands inside that.</summary>
    public const float DamageOfMetre = 50;

    /// <summary>Share of its speed along the floor that it keeps when it lands.</summary>
    public const float Skid = 0.55f;

    /// <summary>The sheep's gas: how often it hurts, how much, and the seconds in between.</summary>
    public const int GasBreaths = 40, GasDamage = 3;
    public const float GasPause = 0.1f;

    /// <summary>Metres within which a flash blinds, and the seconds that it does for each metre nearer.</summary>
    public const float FlashRange = 21, BlindnessOfMetre = 0.12f;

    /// <summary>Degrees off the line of sight from which on a flash blinds less.</summary>
    public const float FlashView = 60;

    /// <summary>Those of the event mode. The last three have to be bought.</summary>
    public static readonly string[] OfEvent = [Frag, Monkey, Sheep, Skull];
}
