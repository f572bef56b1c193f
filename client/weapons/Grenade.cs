namespace Ironveil.Client;

/// <summary>A grenade in the hand.</summary>
[Later]
public class Grenade : Weapon
{
    public enum Type
    {
        None = 0,
        Bomb = 1,
        Flash = 2,
        Smoke = 3,
    }

    /// <summary>Hidden from the throw until the next grenade is ready.</summary>
    public SceneObject[] GrenadeObjects = [];

    public GrenadeType EventGrenadeType { get; set; }

    /// <summary>Seconds until the next throw in the event mode.</summary>
    public float EventCooltime { get; set; }

    public void ResetInit()
    {
    }

    public void SetGrenade(bool value)
    {
    }
}
