namespace Ironveil.Client;

/// <summary>The fraction of a weapon's damage for each body part.</summary>
public static class HitRules
{
    public const float Head = 0.8f, Body = 0.55f, Arm = 0.3f, Leg = 0.25f;
}
