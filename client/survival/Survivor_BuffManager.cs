namespace Ironveil.Client;

/// <summary>What temporarily strengthens or weakens a character in the survival mode.</summary>
[Later]
public class Survivor_BuffManager(Character Owner)
{
    public Character Owner { get; } = Owner;

    public void Turn_All_Effects()
    {
    }

    public void Off_Stealth()
    {
    }

    public bool isBuffTime(SurvivorItem.SurvivorItemType T) => false;
}
