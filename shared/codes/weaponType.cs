namespace Ironveil.Client;

/// <summary>The lobby's weapon categories; see <see cref="Sort_LobbyUIItem.GetWeaponType"/>.</summary>
public enum weaponType
{
    None = 0,
    AssaultRifle = 1,
    SniperRifle = 2,
    MachineGun = 3,
    SecondaryWeapon = 4,
    MeleeWeapon = 5,
    ThrowingWeapon = 6,
}
