using Ironveil.Server;

namespace Ironveil.Tools;

static class ShopBench
{
    /// <summary>
    /// The time from a tap to the end of the frame: opening each shop tab in a new scene and again, and trying items
    /// on. Also the memory that a hundred try-ons leave in use.
    /// </summary>
    public static void Run()
    {
        const int rounds = 9, tries = 100;
        const double tryOnLimit = 50;
        var host = OpeningsBench.StartLobby();
        var tabs = new[] { eShopType.Character, eShopType.Weapon, eShopType.Item, eShopType.Money, eShopType.Capsule };
        var times = new List<(string Name, double Limit, double Time)>();
        LobbyShopUI shop = null!;
        void Measure(string name, double limit, Action tap)
        {
            var time = Time(() =>
            {
                tap();
                host.Step();
            });
            times.Add((name, limit, time));
        }

        for (var i = 0; i < rounds; i++)
        {
            UIManager.instance.DestroyAll();
            UIManager.instance.Open<Lobby_MainUI>();
            shop = StockShop();
            UIManager.instance.Open<LobbyShopUI>();
            host.Run(3);
            foreach (var tab in tabs)
                Measure($"shop.{tab}.first", OpeningsBench.FirstOpening, () => shop.Choose(tab));

            foreach (var tab in tabs)
                Measure($"shop.{tab}.later", OpeningsBench.LaterOpening, () => shop.Choose(tab));
        }

        void TryOn(int i)
        {
            shop.Choose(eShopType.Character);
            // In steps of 7, because similar items are next to each other.
            var entry = shop.CharacterShop.originItemList[i * 7 % shop.CharacterShop.originItemList.Count];
            Measure(entry.IsCharacter ? "shop.try.character" : "shop.try.piece", tryOnLimit,
                () => shop.CharacterShop.SelectItem(entry.itemCode, entry.IsCharacter, false));
            shop.Choose(eShopType.Weapon);
            var weapon = shop.WeaponShop.originItemList[i % shop.WeaponShop.originItemList.Count];
            Measure("shop.try.weapon", tryOnLimit, () => shop.WeaponShop.SelectItem(weapon.itemCode));
        }

        // The first hundred load all models.
        var memory = new long[2];
        for (var turn = 0; turn < memory.Length; turn++)
        {
            for (var i = 0; i < tries; i++)
                TryOn(i);

            memory[turn] = GC.GetTotalMemory(forceFullCollection: true);
        }

        foreach (var figure in times.GroupBy(t => (t.Name, t.Limit), t => t.Time))
            Print(figure.Key.Name, figure.Order().ElementAt(figure.Count() / 2), "ms", figure.Key.Limit);

        Print("shop.try.memory", (memory[1] - memory[0]) / 1e6, "MB", limit: 1);
        Host.Reset();
    }

    /// <summary>Fills the shop with the machines of the local server.</summary>
    public static LobbyShopUI StockShop()
    {
        var shop = UIManager.instance.GetUI<LobbyShopUI>(true)!;
        shop.ReciveCapsuleShop_Info_Ack(Machines.Value);
        return shop;
    }

    static readonly Lazy<OrderedDictionary<ushort, CAPSULE_INFO>> Machines =
        new(() => new(CapsuleMachine.ReadAll().ToDictionary(machine => (ushort)machine.Number, ToInfo)));

    static CAPSULE_INFO ToInfo(CapsuleMachine machine) => new()
    {
        sub_capsule_info = [.. machine.Prizes.Select(prize =>
            new SUB_CAPSULE_INFO { type = (byte)(prize.IsWeapon ? 1 : 2), cid = (uint)prize.Cid })],
    };
}
