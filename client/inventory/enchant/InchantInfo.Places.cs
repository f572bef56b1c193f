using static Ironveil.Client.EnchantPlace;

namespace Ironveil.Client;

// The positions of the sparks on the large pictures of certain weapons.
public sealed partial class InchantInfo
{
    // The size of one unit in the coordinates of EnchantPlace.
    const float UnitX = 35, UnitY = 40;

    static readonly EnchantPlace Plain = Large(0, 0, 1, 1);

    // In these tables, an entry is for weapons whose name contains its text. If several match, the last one counts.
    // Most weapons of the current table Weapon have other names, and use Plain.
    static readonly (string Text, EnchantPlace Place)[] MainPlaces =
    [
        ("DUAL MP9", Large(-0.84f, 0.06f, 0.5f, 1, 10)),
        ("UZI", Large(-0.07f, 0.17f, 0.7f, 1)),
        ("G36C", Large(0, 0, 0.85f, 1)),
        ("AA-12", Large(-0.9f, 0, 0.95f, 1)),
        ("KRISS", Large(-1.26f, 0.09f, 0.6f, 1)),
        ("MP7A1", Large(-0.28f, 0, 0.9f, 1)),
        ("P90", Large(-0.96f, -0.56f, 0.75f, 1)),
    ];

    static readonly (string Text, EnchantPlace Place)[] SecondPlaces =
    [
        ("BERETTA", Large(-1.25f, 0.47f, 0.6f, 0.9f)),
        ("DOUBLE WINCHESTER", Large(-1.18f, -0.26f, 0.8f, 1.2f, 12)),
        ("DOUBLE LUGER P08", Large(-1.03f, -0.24f, 0.5f, 1, 9)),
        ("DESPERADO", Large(-0.41f, 0.08f, 0.7f, 1)),
        ("MR73", Large(-1.33f, 0.28f, 0.55f, 0.9f)),
        ("M629", Large(-1.22f, 0.22f, 0.6f, 0.9f)),
        ("MK23", Large(-0.13f, 0.25f, 1, 1)),
        ("DESERT EAGLE", Large(-1.09f, 0.31f, 0.5f, 0.9f)),
        ("FLINTLOCK", Large(-0.34f, 0, 0.65f, 1)),
        ("ESS FOX", Large(-1.06f, 0.27f, 0.61f, 1)),
        ("BERETTAM92F", Large(-0.48f, 0.43f, 0.45f, 0.9f)),
        ("RUBBER BAND GUN", Large(-0.89f, 0.16f, 0.8f, 1)),
        ("GLOCK23", Large(-1.15f, 0.58f, 0.45f, 0.65f)),
        ("COLT45", Large(-1.23f, 0.57f, 0.5f, 0.7f)),
        ("GLOCK18C", Large(-0.98f, 0.67f, 0.55f, 0.8f)),
        ("M945C", Large(-0.8f, 0.44f, 0.4f, 0.6f)),
    ];

    static readonly (string Text, EnchantPlace Place)[] MeleePlaces =
    [
        ("MACHETE", Large(-0.34f, -0.4f, 0.8f, 1)),
        ("KATANA", Large(0, 0, 1, 1)),
        ("SHARK KNIFE", Large(-0.2f, -0.21f, 0.7f, 0.65f)),
        ("S-METAL SHARK KNIFE", Large(-0.2f, -0.21f, 0.65f, 0.65f)),
        ("M9", Large(-0.81f, -0.2f, 0.8f, 0.8f)),
        ("SHOVEL", Large(-0.11f, -0.36f, 0.9f, 1)),
        ("M10", Large(1.69f, -0.4f, 1, 1)),
        ("HATCHET", Large(-0.42f, 0, 0.8f, 1)),
        ("EVIL KNIFE", Large(-0.27f, -0.46f, 0.9f, 1.1f)),
        ("BASEBALL BAT", Large(0, 0, 1, 1)),
    ];

    /// <param name="turn">The angle in degrees. Null means 0 here.</param>
    static EnchantPlace Large(float x, float y, float width, float height, float? turn = null) =>
        new(x * UnitX, y * UnitY, width * UnitX, height * UnitY, turn);

    static EnchantPlace PlaceFor(string code)
    {
        var name = EnchantLook.NameIn(code, "NAME");
        var place = Plain;
        switch (ItemLook.WeaponClass(code))
        {
            // Two horizontal guns in one picture.
            case weaponType.AssaultRifle or weaponType.SniperRifle when IsLevelPair(name):
                return Large(-0.56f, 0.19f, 0.6f, 1.1f, 0);
            case weaponType.AssaultRifle or weaponType.SniperRifle:
                Adjust(ref place, name, MainPlaces);
                break;
            case weaponType.SecondaryWeapon:
                Adjust(ref place, name, SecondPlaces);
                break;
            case weaponType.MeleeWeapon:
                Adjust(ref place, name, MeleePlaces);
                break;
        }

        return place;
    }
}
