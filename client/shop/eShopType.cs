namespace Ironveil.Client;

/// <summary>The shop's tabs.</summary>
public enum eShopType
{
    Capsule = 1,
    Character = 2,
    Weapon = 3,
    Item = 4,
    Money = 5,
}
