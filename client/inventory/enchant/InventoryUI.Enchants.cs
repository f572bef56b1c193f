using static Ironveil.Client.EnchantPlace;

namespace Ironveil.Client;

// The positions of the enchantment sparks on the pictures of certain weapons. Each consists of x, y, width, height and,
// for tilted weapons, the angle. A position applies to all weapons whose name contains the text. If several match, the
// last one is used. The current weapon table has hardly any of these names, so most weapons keep the caller's default.
public partial class InventoryUI
{
    static readonly (string Text, EnchantPlace Place)[] MainPlaces =
    [
        ("DUAL MP9", new(-5, 3, 18, 40, 10)),
        ("UZI", new(7, -4, 30, 40)),
        ("G36C", new(0, 0, 30, 40)),
        ("FA-MAS", new(0, 0, 30, 40)),
        ("AA-12", new(0, 0, 30, 40)),
        ("KRISS", new(-22, 0, 20, 40)),
        ("MP7A1", new(-18, 0, 30, 40)),
        ("P90", new(-24, -26, 27, 40)),
    ];

    static readonly (string Text, EnchantPlace Place)[] SecondPlaces =
    [
        ("M945C", new(-14, 20, 15, 25)),
        ("GLOCK18C", new(24, 21, 22, 35)),
        ("COLT45", new(-12, 10, 20, 35)),
        ("DOUBLE LUGER P08", new(-25, -12, 20, 40, 10)),
        ("DESERT EAGLE", new(-12, 5, 20, 40)),
        ("BERETTA", new(-12, 13, 20, 40)),
        ("GLOCK23", new(-27, 12, 16, 35)),
        ("MK23", new(-36, 5, 28, 40)),
        ("DOUBLE WINCHESTER", new(-34, -24, 23, 50, 14)),
        ("BERETTAM92F", new(-12, 11, 17, 35)),
    ];

    static readonly (string Text, EnchantPlace Place)[] MeleePlaces =
    [
        ("BASEBALL BA", new(0, -11, 35, 40)), // a bat
        ("EVIL KNIFE", new(16, -16, 30, 30)),
        ("HATCHET", new(0, 1, 25, 40)),
        ("KATANA", new(17, -2, 30, 40)),
        ("M10", new(7, -15, 20, 40)),
        ("M9", new(7, -15, 20, 40)),
        ("MACHETE", new(0, -15, 25, 40)),
        ("SHOVEL", new(-1, -15, 30, 40)),
        ("TONFA", new(-6, -35, 35, 40)),
        ("SHARK KNIFE", new(7, -15, 20, 35)),
    ];

    /// <param name="B">The name of the primary weapon in capitals.</param>
    /// <param name="E">The place of the enchantment effect on the weapon's picture.</param>
    public static void MainEnchant(string B, ref EnchantPlace E)
    {
        // Two pictures of the DUAL MP9 show the guns horizontally. The table has the place for the tilted ones.
        if (IsLevelPair(B))
            E = new EnchantPlace(-23, 14, 20, 40, 0);
        else
            Adjust(ref E, B, MainPlaces);
    }

    /// <param name="B">The name of the secondary weapon in capitals.</param>
    public static void SecondEnchant(string B, ref EnchantPlace E) => Adjust(ref E, B, SecondPlaces);

    /// <param name="B">The column BASE of the melee weapon in its table.</param>
    public static void MelleEnchant(string B, ref EnchantPlace E) => Adjust(ref E, B, MeleePlaces);
}
