namespace Ironveil.Client;

/// <summary>A marker without a function. It only exists for templates that name it; ours don't.</summary>
public class EffectOnOff : Component;
