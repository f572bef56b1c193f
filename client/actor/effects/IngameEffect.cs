namespace Ironveil.Client;

/// <summary>Ends effects of the running match.</summary>
public static class IngameEffect
{
    /// <summary>Hides all effects of a name.</summary>
    public static void EffectOff(string value) => PoolingManager.Effect.EffectOff(value);
}
