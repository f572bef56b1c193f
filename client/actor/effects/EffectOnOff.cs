namespace Ironveil.Client;

/// <summary>A marker for templates. It does nothing, and no template uses it at the moment.</summary>
public class EffectOnOff : Component;
