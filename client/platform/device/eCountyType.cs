namespace Ironveil.Client;

/// <summary>Where a player comes from; <see cref="None"/> for everywhere else.</summary>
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
