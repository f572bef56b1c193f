namespace Ironveil.Client;

/// <summary>Blocks clicks while a capsule is drawn.</summary>
public sealed class StopWnd : UIBase;
