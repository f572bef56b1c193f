namespace Ironveil.Client;

/// <summary>The tabs of the shop. A tab's index is one less than its value here.</summary>
public enum eShopType
{
    None = 0,
    Capsule = 1,
    Character = 2,
    Weapon = 3,
    Item = 4,
    Money = 5,
}
