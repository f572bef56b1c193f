namespace Ironveil.Client;

/// <summary>In survival there is no mission except to stay alive.</summary>
public class SurvivorMIssion
{
    /// <summary>Does nothing, because there is nothing to put on the map.</summary>
    public void Create_SurvivorMIssion(Transform place)
    {
    }
}
