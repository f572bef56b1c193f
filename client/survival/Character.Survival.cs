namespace Ironveil.Client;

public partial class Character
{
    /// <summary>Every frame: the time of its buffs runs.</summary>
    [Later]
    public void SurvivorBuffToDo()
    {
    }

    [Later]
    public void DoSurvivor_Item(SurvivorItem.SurvivorItemType item, params object[] args)
    {
    }
}
