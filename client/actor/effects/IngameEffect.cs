namespace Ironveil.Client;

public static class IngameEffect
{
    /// <summary>Switches all effects of a name off.</summary>
    public static void EffectOff(string value) => PoolingManager.Effect.EffectOff(value);
}
