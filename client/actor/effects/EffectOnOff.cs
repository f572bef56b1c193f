namespace Ironveil.Client;

/// <summary>A marker for templates. It does nothing.</summary>
[Unused]
public class EffectOnOff : Component;
