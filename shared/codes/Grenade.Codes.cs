namespace Ironveil.Client;

// The kinds of grenades in throw and explosion messages.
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
