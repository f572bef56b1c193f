namespace Ironveil.Client;

// The kinds that throws and blasts name.
public partial class Grenade
{
    public enum Type
    {
        None = 0,
        Bomb = 1,
        Flash = 2,
        Smoke = 3,
    }
}
