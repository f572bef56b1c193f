namespace Ironveil.Client;

/// <summary>What <see cref="Popup_Info"/> shows.</summary>
public enum InfoType
{
    None = 0,

    /// <summary>An owned weapon with durability.</summary>
    DurableWeapon = 1,
    NormalWeapon = 2,
    Character = 3,
    Equipment = 4,
    Item = 5,
    Coin = 6,
    Package = 7,
    SP = 8,

    /// <summary>Costs real money, so the game can't sell it.</summary>
    CASH = 9,
    CapsuleWeapon = 10,
    CapsuleItem = 11,
}
