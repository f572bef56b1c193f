namespace Ironveil.Client;

// The loadouts that a player can select in a match.
public partial class Inventory
{
    /// <summary>A loadout.</summary>
    public enum TypeValue
    {
        A = 0,
        B = 1,
        C = 2,
        D = 3,
        None = 4,
    }
}
