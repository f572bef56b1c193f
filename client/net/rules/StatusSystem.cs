namespace Ironveil.Client;

/// <summary>Fixed numbers of the game.</summary>
public static class StatusSystem
{
    /// <summary>Of each kind in a life; survivors find theirs.</summary>
    public const int GrenadeNum = 2;

    /// <summary>Seconds.</summary>
    public const float ReviveTime = 5;

    /// <summary>Ways down or up that a crouch makes in a second.</summary>
    public const float SitSpeed = 3;

    /// <summary>Metres.</summary>
    public const float GunRange = 100;
    public const float KnifeRange = 3;
    public const float GunPower = 1;

    /// <summary>Seconds.</summary>
    public const float GrenadeDelay = 3;
    public const float GrenadePower = 7;
    public const float LandDamageHeight = 3;

    /// <summary>Seconds.</summary>
    public const float SniperCooldown = 1.5f;
    public const float PistolCooldown = 0.2f;

    /// <summary>Metres a second, to which the thrower's own speed is added.</summary>
    public const float GrenadeThrowPower = 17;

    /// <summary>Seconds.</summary>
    public const float InvincibilityTime = 0.2f;
}
