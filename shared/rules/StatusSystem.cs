namespace Ironveil.Client;

/// <summary>Values of a match. The server uses some of them too.</summary>
public static class StatusSystem
{
    /// <summary>The number of grenades of each kind per life. In survival they must be found.</summary>
    public const int GrenadeNum = 2;

    /// <summary>Seconds until a dead player returns.</summary>
    public const float ReviveTime = 5;

    /// <summary>The speed of crouching and standing up: each takes a third of a second.</summary>
    public const float SitSpeed = 3;

    /// <summary>The range of guns in metres.</summary>
    public const float GunRange = 100;

    /// <summary>The range of knives in metres.</summary>
    public const float KnifeRange = 3;

    /// <summary>Seconds from the throw of a grenade to its explosion.</summary>
    public const float GrenadeDelay = 3;

    /// <summary>The speed of a thrown grenade in metres per second. The thrower's own speed is added.</summary>
    public const float GrenadeThrowPower = 17;

    /// <summary>Seconds after a spawn in which a player takes no damage.</summary>
    public const float InvincibilityTime = 0.2f;

    /// <summary>The same after a respawn in team deathmatch, and after a resurrection.</summary>
    public const float RespawnProtection = 3;

    // The tables and the other rules define these values instead.
    [Unused] public const float GunPower = 1;
    [Unused] public const float GrenadePower = 7;
    [Unused] public const float LandDamageHeight = 3;
    [Unused] public const float SniperCooldown = 1.5f;
    [Unused] public const float PistolCooldown = 0.2f;
}
