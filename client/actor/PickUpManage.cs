namespace Ironveil.Client;

/// <summary>Lets the own player take the weapon of a dead one who lies close by.</summary>
[Later]
public class PickUpManage
{
    public bool IsUI => false;

    /// <summary>Every frame, for the own player.</summary>
    public void Update()
    {
    }

    /// <summary>The server confirmed it.</summary>
    public void Set(Character owner, Character target, string weaponName)
    {
    }
}
