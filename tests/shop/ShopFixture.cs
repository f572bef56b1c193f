using static Ironveil.Client.CSVManager;

namespace Ironveil.Tests;

/// <summary>A shop with two capsule machines, and a player with enough money.</summary>
public abstract class ShopFixture() : BelongingsFixture(sp: 100000, cash: 10000)
{
    protected static LobbyShopUI Shop => Screens.GetUI<LobbyShopUI>(true)!;

    protected static LobbyTopUI Bar => Screens.GetUI<LobbyTopUI>(true)!;

    protected static Popup_Info Details => Assert.IsType<Popup_Info>(Screens.GetOpen<Popup_Info>());

    /// <summary>Delivers the list of machines, which opens the shop, and clears the requests that this sends.</summary>
    protected void OpenShop(eShopType tab = eShopType.Capsule)
    {
        const ushort permanent = 15000, remaining = 9;
        const int pistols = 135, meleeUpgradeKit = 1784, rifle = 119;
        // Weapons of both kinds are the same to the player, but are sent as separate prizes.
        const byte weapon = 1, consumable = 2, otherWeapon = 4;
        static object[] Prize(byte kind, int cid, ushort days) => [kind, (byte)0, cid, days, remaining];
        // Only the number, the currency and the prizes matter to the tests.
        static object[] Machine(ushort number, bool takesCash, params object[][] prizes)
        {
            const byte type = 4, level = 5, coinsForDraw = 7, coinsForShake = 8;
            const ushort capsules = 60, remainingCapsules = 50, shakes = 11, position = 12;
            return [number, type, takesCash, level, capsules, remainingCapsules, coinsForDraw, coinsForShake, shakes,
                position, (byte)prizes.Length, prizes];
        }

        const byte unused = 0, machineCount = 2;
        SendFromLobby(KX_CAPSULESHOPTOTALITEMINFO_NOTICE, unused, machineCount,
            Machine(number: 4, takesCash: false, Prize(weapon, pistols, days: 1), Prize(weapon, pistols, days: 7),
                Prize(consumable, meleeUpgradeKit, permanent), Prize(otherWeapon, pistols, days: 30)),
            Machine(number: 1, takesCash: true, Prize(weapon, rifle, permanent)));
        Host.Run(3);
        if (tab != eShopType.Capsule)
            Shop.Choose(tab);

        Requests();
    }

    /// <summary>The visible cards of the open tab.</summary>
    protected static List<T> Cards<T>() where T : Component => Shop.Owner.GetAllBelow<T>();

    protected static string CodeOf(string name) =>
        CSVManager.instance.GetStringItem(CSVList.CharacterShopList, "NAME", name, "ITEMCODE")
            ?? CSVManager.instance.GetStringItem(CSVList.Weapon, "NAME", name, "ITEMCODE")!;

    protected static string Request(Enum message, params object[] fields) =>
        ListeningServer.Describe(message, Payload.Of(fields));
}
