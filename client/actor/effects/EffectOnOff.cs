namespace Ironveil.Client;

/// <summary>Marks an effect that a map turns on and off as a whole.</summary>
public class EffectOnOff : Component;
