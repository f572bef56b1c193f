namespace Ironveil.Engine;

/// <summary>A turning ring that shows that something is loading.</summary>
public class Spinner : Graphic
{
    public Spinner() => TakesPointer = false;
}
