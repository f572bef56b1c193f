namespace Ironveil.Client;

/// <summary>The root of the title scene.</summary>
public sealed class Title : SceneBase;
