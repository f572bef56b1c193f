namespace Ironveil.Client;

public static class IngameEffect
{
    /// <summary>Hides all effects of a name.</summary>
    public static void EffectOff(string value) => PoolingManager.Effect.EffectOff(value);
}
