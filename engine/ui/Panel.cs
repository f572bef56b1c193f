namespace Ironveil.Engine;

/// <summary>A plate that other things stand on; its look is a style of the theme.</summary>
public class Panel : Graphic
{
}
