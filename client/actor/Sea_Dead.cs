namespace Ironveil.Client;

/// <summary>Water that kills the own player.</summary>
[Later]
public class Sea_Dead : Component;
