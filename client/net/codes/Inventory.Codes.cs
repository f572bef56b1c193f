namespace Ironveil.Client;

// The loadouts that a player can ask for in a match.
public partial class Inventory
{
    /// <summary>A weapon set.</summary>
    public enum TypeValue
    {
        A = 0,
        B = 1,
        C = 2,
        D = 3,
        None = 4,
    }
}
