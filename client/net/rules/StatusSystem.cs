namespace Ironveil.Client;

/// <summary>Constants of the game.</summary>
public static class StatusSystem
{
    /// <summary>The number of grenades of each kind per life. In survival they must be found.</summary>
    public const int GrenadeNum = 2;

    /// <summary>In seconds.</summary>
    public const float ReviveTime = 5;

    /// <summary>How many times per second a character could crouch or stand up.</summary>
    public const float SitSpeed = 3;

    /// <summary>In metres.</summary>
    public const float GunRange = 100;
    public const float KnifeRange = 3;
    public const float GunPower = 1;

    /// <summary>In seconds.</summary>
    public const float GrenadeDelay = 3;
    public const float GrenadePower = 7;
    public const float LandDamageHeight = 3;

    /// <summary>In seconds.</summary>
    public const float SniperCooldown = 1.5f;
    public const float PistolCooldown = 0.2f;

    /// <summary>In metres per second. The thrower's own speed is added.</summary>
    public const float GrenadeThrowPower = 17;

    /// <summary>In seconds.</summary>
    public const float InvincibilityTime = 0.2f;
}
