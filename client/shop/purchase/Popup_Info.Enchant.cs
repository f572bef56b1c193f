using static Ironveil.Client.EnchantPlace;

namespace Ironveil.Client;

// The positions of the enchantment sparks on the picture of an owned weapon.
public sealed partial class Popup_Info
{
    /// <summary>
    /// The positions for secondary weapons whose names contain the text: x, y, width, height and, if needed, the angle.
    /// If several texts match, the last one counts. At the moment, no weapon that players can own has such a name, so
    /// all get the default in <see cref="PlaceOfSparks"/>.
    /// </summary>
    static readonly (string Text, EnchantPlace Place)[] SecondPlaces =
    [
        ("M945C", new(-14, 23, 15, 25)),
        ("GLOCK18C", new(24, 21, 22, 35)),
        ("COLT45", new(-12, 17, 20, 35)),
        ("DESERT EAGLE", new(-12, 5, 20, 40)),
        ("DOUBLE LUGER P08", new(-25, -12, 20, 40, 10)),
        ("BERETTA", new(-12, 20, 20, 40)),
        ("FLINTLOCK", new(-12, 13, 20, 40)),
        ("DESPERADO", new(-12, 10, 20, 40)),
        ("GLOCK23", new(-27, 12, 16, 35)),
        ("MK23", new(-36, 18, 28, 40)),
        ("DOUBLE WINCHESTER", new(-34, -24, 23, 50, 14)),
        ("BERETTAM92F", new(-12, 18, 17, 35)),
    ];

    /// <summary>The same for melee weapons.</summary>
    static readonly (string Text, EnchantPlace Place)[] MeleePlaces =
    [
        ("BASEBALL BAT", new(131, 9, 35, 40)),
        ("EVIL KNIFE", new(5, -14, 30, 45)),
        ("HATCHET", new(17, 9, 35, 40)),
        ("KATANA", new(37, 9, 35, 40)),
        ("M10", new(131, 9, 35, 40)),
        ("M9", new(14, -17, 25, 35)),
        ("MACHETE", new(6, -11, 30, 40)),
        ("SHOVEL", new(18, -15, 35, 40)),
        ("TONFA", new(131, 9, 35, 40)),
        ("SHARK KNIFE", new(6, -13, 25, 30)),
    ];

    static void SecondEnchant(string name, ref EnchantPlace holder) => Adjust(ref holder, name, SecondPlaces);

    static void MelleEnchant(string name, ref EnchantPlace holder) => Adjust(ref holder, name, MeleePlaces);

    /// <param name="name">The name as shown in the popup.</param>
    EnchantPlace PlaceOfSparks(string name)
    {
        var place = new EnchantPlace(0, 0, 35, 40);
        switch (ItemLook.WeaponClass(curInfoID))
        {
            case weaponType.SecondaryWeapon:
                place = new EnchantPlace(-12, 20, 20, 40);
                SecondEnchant(name, ref place);
                break;
            case weaponType.MeleeWeapon:
                place = place with { Y = 9 };
                MelleEnchant(name, ref place);
                break;
            default:
                InventoryUI.MainEnchant(EnchantLook.NameIn(curInfoID, "NAME"), ref place);
                break;
        }

        return place;
    }
}
