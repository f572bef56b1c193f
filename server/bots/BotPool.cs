using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Creates bots with names, looks and weapons. Their accounts are stored like those of people.
/// </summary>
public sealed partial class BotPool(LocalServer server)
{
    const int Sniper = 117;
    const int HighestRank = 44, Countries = 6;

    /// <summary>Codes of items worn on the head, over the eyes and on the chest.</summary>
    readonly ILookup<int, string> clothes = Table.Read("Equipitems")
        .Where(r => r.Int("CHR_ITEM") is 0 or 8 or 11)
        .ToLookup(r => r.Int("CHR_ITEM"), r => r["ITEMCODE"]);

    /// <summary>The weapons that people can own too. Placeholders for empty slots are left out.</summary>
    readonly WeaponKind[] weapons = Sold(server.Catalogue);

    public CrowdData Data { get; } = CrowdData.Read();

    /// <summary>A name for a room. It is unique in the channel, unless all names are in use.</summary>
    public string RoomName(Channel channel) =>
        Pick(Data.Rooms.Except(channel.Rooms.Select(r => r.Settings.Name)).ToArray()) ?? Pick(Data.Rooms) ?? "Match";

    /// <summary>
    /// Finds a bot for a channel who isn't playing, preferably one that its people know. If there is
    /// none, creates one.
    /// </summary>
    public Account Find(Channel channel)
    {
        var people = channel.Players.Where(p => !p.IsBot).Select(p => p.Account).ToList();
        double Fit(Account account) =>
            (people.Exists(person => SocialBots.KnowEachOther(person, account)) ? 10 : 0) + server.Chance.NextDouble()
            + (channel.NeedsClan && account.ClanName.Length > 0 ? 20 : 0)
            - (channel.Type == Channel.ForRookies ? 1.0 * account.Rank / HighestRank : 0);

        return server.Store.OnlyRead(() => server.Accounts.All
            .Where(a => a.IsBot && server.FindPlayer(a) is null)
            .MaxBy(Fit)) ?? Make();
    }

    Account Make()
    {
        var catalogue = server.Catalogue;
        var account = new Account
        {
            Id = "computer",
            IsBot = true,
            Nick = ChooseName(),
            // High ranks are rare.
            Rank = (int)(HighestRank * Math.Pow(server.Chance.NextDouble(), 2)),
            Country = server.Chance.Next(1, Countries + 1),
            Emblem = Pick(catalogue.Emblems),
            // Fewer players have a title than an emblem.
            Title = server.Chance.Next(3) == 0 ? Pick(catalogue.Titles) : 0,
        };
        account.Characters.Add(new OwnedCharacter { Serial = account.NextSerial(), Army = Pick(catalogue.Armies) });
        account.CurrentCharacter = account.Characters[0].Serial;
        var rifles = weapons.Where(w => w.Group is 113 or 114 or 115 or 116 && w.Magazine > 2).ToArray();
        var snipers = weapons.Where(w => w.Group == Sniper).ToArray();
        Equip(account, Pick(rifles));
        Equip(account, Pick(snipers));
        Dress(account);
        InventHistory(account);
        return server.Accounts.Add(account);
    }

    static WeaponKind[] Sold(Catalogue catalogue)
    {
        var codes = Table.Read("WeaponShopList").Select(r => r["ITEMCODE"]).ToHashSet();
        return [.. catalogue.Weapons.Where(w => codes.Contains(w.Code))];
    }

    void Dress(Account account)
    {
        foreach (var (place, kind) in clothes.Index().Where(_ => server.Chance.Next(3) == 0))
        {
            account.Items.Add(new Item { Serial = account.NextSerial(), Code = Pick(kind.ToArray())! });
            account.Characters[0].Worn[place] = account.LastSerial;
        }
    }

    /// <summary>Moves the loadout that fits a mode to the front, because matches start with the first one.</summary>
    public void Arm(Account account, EGameModeType mode)
    {
        var wantsSniper = mode == EGameModeType.MODETYPE_SNIPER;
        bool Fits(Loadout loadout) =>
            server.Catalogue.Find(account.FindItem(loadout.Slots[LoadoutRules.Primary]))?.Group
                == Sniper == wantsSniper;
        account.Loadouts = account.Loadouts.OrderByDescending(Fits).ToList();
    }

    void Equip(Account account, WeaponKind? main)
    {
        var loadout = new Loadout { Serial = account.NextSerial() };
        void Put(int slot, WeaponKind? weapon)
        {
            if (weapon is null)
                return;

            var item = new Item { Serial = account.NextSerial(), Code = weapon.Code };
            account.Items.Add(item);
            loadout.Slots[slot] = item.Serial;
        }

        Put(LoadoutRules.Primary, main);
        Put(LoadoutRules.Secondary, Pick(weapons.Where(w => w.Group == 112).ToArray()));
        Put(LoadoutRules.Melee, Pick(weapons.Where(w => w.Group == 111).ToArray()));
        foreach (var slot in LoadoutRules.ThrownSlots)
            Put(slot, weapons.FirstOrDefault(w => w.LoadoutSlot == slot));

        account.Loadouts.Add(loadout);
    }

    string ChooseName()
    {
        var free = Data.Names.Where(n => server.Accounts.FindNick(n) is null).ToArray();
        while (true)
        {
            var name = Pick(free) ?? Pick(Data.Names) + server.Chance.Next(10, 1000);
            if (server.Accounts.FindNick(name) is null)
                return name;
        }
    }

    T? Pick<T>(IReadOnlyCollection<T> from) =>
        from.Count == 0 ? default : from.ElementAt(server.Chance.Next(from.Count));
}
