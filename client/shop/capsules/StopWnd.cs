namespace Ironveil.Client;

/// <summary>Keeps the player's clicks off the screens while a capsule is drawn.</summary>
public sealed class StopWnd : UIBase;
