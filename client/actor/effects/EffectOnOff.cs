namespace Ironveil.Client;

/// <summary>Marks an effect that a map switches as a whole.</summary>
public class EffectOnOff : Component;
