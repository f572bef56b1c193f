namespace Ironveil.Client;

/// <summary>A marker for effects. It does nothing, and no template uses it.</summary>
public class EffectOnOff : Component;
