namespace Ironveil.Client;

/// <summary>In survival there is no mission except to stay alive.</summary>
public class SurvivorMIssion
{
    public void Create_SurvivorMIssion(Transform place)
    {
    }
}
