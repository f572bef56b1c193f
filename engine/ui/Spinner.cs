namespace Ironveil.Engine;

/// <summary>A turning ring: something is being waited for.</summary>
public class Spinner : Graphic
{
    public Spinner() => TakesPointer = false;
}
