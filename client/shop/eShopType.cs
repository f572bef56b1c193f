namespace Ironveil.Client;

/// <summary>The tabs of the shop. The first one has the index 0.</summary>
public enum eShopType
{
    None = 0,
    Capsule = 1,
    Character = 2,
    Weapon = 3,
    Item = 4,
    Money = 5,
}
