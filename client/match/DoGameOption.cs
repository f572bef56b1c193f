namespace Ironveil.Client;

/// <summary>Applies the player's options to a scene.</summary>
[Later]
public class DoGameOption : Component;
