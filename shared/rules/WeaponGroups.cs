namespace Ironveil.Client;

/// <summary>The values of the column GROUP in the table Weapon.</summary>
public static class WeaponGroups
{
    public const int Knife = 111, Pistol = 112, Shotgun = 113, SubmachineGun = 114, Rifle = 115, MachineGun = 116,
        SniperRifle = 117, Grenade = 119, RotaryGun = 120, Smoke = 121, Flash = 122;
}
