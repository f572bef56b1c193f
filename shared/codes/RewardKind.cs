namespace Ironveil.Client;

/// <summary>The kinds of a reward in messages about events, the supply box and capsule machines.</summary>
public static class RewardKind
{
    public const byte Item = 1, Consumable = 2;

    /// <summary>The kinds of a consumable: with a remaining time, or with an amount.</summary>
    public const byte TimedConsumable = 4, CountedConsumable = 6;
}
