namespace Ironveil.Client;

/// <summary>Number and state of a vehicle.</summary>
[Later]
public class SurvivorCarInfo
{
    /// <summary>Its id in messages, from 60000 on.</summary>
    public int pos;
    public bool isLive;

    public void ChangeHP(int hp)
    {
    }
}
