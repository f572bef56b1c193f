namespace Ironveil.Engine;

/// <summary>Places or measures things. Works only after something inside changed, before the frame is drawn.</summary>
public abstract class Layout : Control
{
}
