namespace Ironveil.Client;

/// <summary>The counterpart of the other missions for survival, where players only have to stay alive.</summary>
[Unused]
public class SurvivorMIssion
{
    /// <summary>Does nothing, because there is nothing to put on the map.</summary>
    public void Create_SurvivorMIssion(Transform place)
    {
    }
}
