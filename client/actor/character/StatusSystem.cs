/*
 * Supplies compile-time constants to other classes; ReviveTime must stay above 0, because ResponUI
 * divides the remaining time by it.
 */
namespace Ironveil.Client;

/// <summary>Fixed numbers of the game.</summary>
public static class StatusSystem
{
    public const int GrenadeNum = 2;

    /// <summary>Seconds.</summary>
    public const float ReviveTime = 5;
    /// <summary>
    /// Crouch change per second: PlayerSit.Update multiplies it by the frame time, so going from 0
    /// to 1 takes 1/3 second.
    /// </summary>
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
    public const float GrenadeThrowPower = 17;

    /// <summary>Seconds.</summary>
    public const float InvincibilityTime = 0.2f;
}
