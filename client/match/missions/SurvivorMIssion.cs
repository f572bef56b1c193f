namespace Ironveil.Client;

/// <summary>Survivors have no mission but to stay alive.</summary>
public class SurvivorMIssion
{
    public void Create_SurvivorMIssion(Transform place)
    {
    }
}
