namespace Ironveil.Server;

/// <summary>What multiplies the chance of a bot to hit. <see cref="Skill.Aim"/> is the chance without them.</summary>
static class HitFactors
{
    /// <summary>Weapons whose accuracy doesn't depend on the distance.</summary>
    public const float Knife = 3, SniperRifle = 2.2f, Shotgun = 2.2f;

    /// <summary>The bot moves while it shoots, or crouches.</summary>
    public const float Walking = 0.9f, Crouching = 1.2f;

    public const float MovingTarget = 0.75f, MovingTargetInScope = 0.5f, CrouchedTarget = 0.85f;

    /// <summary>In metres. At this distance, a rifle hits half as often as at close range.</summary>
    const float HalvingDistance = 30;

    public static float Rifle(float distance) => 1 / (1 + distance * distance / (HalvingDistance * HalvingDistance));
}
