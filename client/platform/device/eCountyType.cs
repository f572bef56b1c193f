namespace Ironveil.Client;

/// <summary>The country of a player; <see cref="None"/> if it is not one of these.</summary>
public enum eCountyType
{
    None = 0,
    Philippines = 1,
    Thailand = 2,
    Indonesia = 3,
    Malaysia = 4,
    Singapore = 5,
    Vietnam = 6,
}
