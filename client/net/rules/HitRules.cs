namespace Ironveil.Client;

/// <summary>The share of a weapon's damage that a hit does, by where it goes.</summary>
public static class HitRules
{
    public const float Head = 0.8f, Body = 0.55f, Arm = 0.3f, Leg = 0.25f;
}
