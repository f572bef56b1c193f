namespace Ironveil.Client;

/// <summary>The big map of the survival mode.</summary>
[Later]
public class Survivor_MiniMap : Component
{
    public void closeMap()
    {
    }
}
