namespace Ironveil.Engine;

/// <summary>The top of a tree of screens. Canvases with a higher order are drawn above the others.</summary>
public sealed class Canvas : Control
{
    public int Layer;

    /// <summary>The camera whose picture lies behind the screens; none on most.</summary>
    [Optional] public Camera? WorldCamera;
}
