using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Creates bots with names, looks and weapons. Their accounts are stored like those of people.
/// </summary>
public sealed partial class BotPool(LocalServer server)
{
    /// <summary>The highest rank that a new bot can have. Players can get further.</summary>
    const int HighestRank = 44;

    /// <summary>
    /// The codes of the outfit items that bots wear, by the column CHR_ITEM: 0 on the head, 8 over the eyes, 11 on
    /// the chest.
    /// </summary>
    readonly ILookup<int, string> clothes = Table.Read("Equipitems")
        .Where(r => r.Int("CHR_ITEM") is 0 or 8 or 11)
        .ToLookup(r => r.Int("CHR_ITEM"), r => r["ITEMCODE"]);

    /// <summary>The weapons that people can own too. Placeholders for empty slots are left out.</summary>
    readonly WeaponKind[] weapons = WeaponsInShop(server.Catalogue);

    public BotTexts Texts { get; } = BotTexts.Read();

    /// <summary>The bots that are in no channel.</summary>
    public IEnumerable<Account> Offline =>
        server.Accounts.All.Where(a => a.IsBot && server.FindPlayer(a) is null);

    /// <summary>A name for a room. It is unique in the channel, unless all names are in use.</summary>
    public string ChooseRoomName(Channel channel)
    {
        var freeNames = Texts.Rooms.Except(channel.Rooms.Select(r => r.Settings.Name)).ToArray();
        return PickRandom(freeNames) ?? PickRandom(Texts.Rooms) ?? "Match";
    }

    /// <summary>
    /// Finds a bot that isn't playing, preferably one that the people in the channel know. Creates one if there is
    /// none.
    /// </summary>
    public Account FindOrCreate(Channel channel)
    {
        var people = channel.Players.Where(p => !p.IsBot).Select(p => p.Account).ToList();
        var clans = channel.Players.Select(p => p.Account.ClanName).ToHashSet();
        return server.Store.OnlyRead(() => Offline.MaxBy(Suitability)) ?? CreateAccount();

        // Where a clan is needed, having one counts most, and then one that can make up a team with those who are
        // there. After that, it counts whether the people know the bot.
        // Otherwise chance decides, and among rookies also a low rank.
        double Suitability(Account account)
        {
            var suitability = people.Exists(person => SocialBots.KnowEachOther(person, account)) ? 10 : 0.0;
            suitability += server.Random.NextDouble();
            if (channel.NeedsClan && account.ClanName.Length > 0)
                suitability += clans.Contains(account.ClanName) ? 22 : 20;

            if (channel.Type == Channel.ForRookies)
                suitability -= 1.0 * account.Rank / HighestRank;

            return suitability;
        }
    }

    Account CreateAccount()
    {
        var catalogue = server.Catalogue;
        var account = new Account
        {
            Id = "computer",
            IsBot = true,
            Nick = ChooseName(),
            // High ranks are rare.
            Rank = (int)(HighestRank * Math.Pow(server.Random.NextDouble(), 2)),
            Country = server.Random.Next(1, Countries.Last + 1),
            Emblem = PickRandom(catalogue.Emblems),
            // Fewer players have a title than an emblem.
            Title = server.Random.Next(3) == 0 ? PickRandom(catalogue.Titles) : 0,
        };
        var army = PickRandom(catalogue.Armies);
        account.Characters.Add(new OwnedCharacter { Serial = account.NextSerial(), Army = army });
        account.CurrentCharacter = account.Characters[0].Serial;
        // Shotguns, rifles and machine guns, except the double-barrelled shotgun.
        var rifles = weapons
            .Where(w => w.Group is >= WeaponGroups.Shotgun and <= WeaponGroups.MachineGun && w.MagazineSize > 2)
            .ToArray();
        var snipers = weapons.Where(w => w.Group == WeaponGroups.SniperRifle).ToArray();
        AddLoadout(account, PickRandom(rifles));
        AddLoadout(account, PickRandom(snipers));
        Dress(account);
        InventHistory(account);
        return server.Accounts.Add(account);
    }

    static WeaponKind[] WeaponsInShop(Catalogue catalogue)
    {
        var codes = Table.Read("WeaponShopList").Select(r => r["ITEMCODE"]).ToHashSet();
        return [.. catalogue.Weapons.Where(w => codes.Contains(w.Code))];
    }

    void Dress(Account account)
    {
        // A bot wears each kind of item with a chance of one in three. Worn items can be stored in any order, so the
        // index only has to be different for each kind.
        foreach (var (index, codes) in clothes.Index().Where(_ => server.Random.Next(3) == 0))
        {
            account.Items.Add(new Item { Serial = account.NextSerial(), Code = PickRandom(codes.ToArray())! });
            account.Characters[0].Worn[index] = account.LastSerial;
        }
    }

    /// <summary>Moves the loadout that fits a mode to the front, because matches start with the first one.</summary>
    public void ChooseLoadout(Account account, EGameModeType mode)
    {
        var wantsSniper = mode.Info().IsForSnipers;
        account.Loadouts = account.Loadouts.OrderByDescending(Fits).ToList();

        bool Fits(Loadout loadout)
        {
            var primary = server.Catalogue.Find(account.FindItem(loadout.Slots[LoadoutRules.Primary]));
            var hasSniper = primary?.Group == WeaponGroups.SniperRifle;
            return hasSniper == wantsSniper;
        }
    }

    void AddLoadout(Account account, WeaponKind? main)
    {
        var loadout = new Loadout { Serial = account.NextSerial() };
        void Add(int slot, WeaponKind? weapon)
        {
            if (weapon is null)
                return;

            var item = new Item { Serial = account.NextSerial(), Code = weapon.Code };
            account.Items.Add(item);
            loadout.Slots[slot] = item.Serial;
        }

        Add(LoadoutRules.Primary, main);
        Add(LoadoutRules.Secondary, PickRandom(weapons.Where(w => w.Group == WeaponGroups.Pistol).ToArray()));
        Add(LoadoutRules.Melee, PickRandom(weapons.Where(w => w.Group == WeaponGroups.Knife).ToArray()));
        foreach (var slot in LoadoutRules.ThrownSlots)
            Add(slot, weapons.FirstOrDefault(w => w.LoadoutSlot == slot));

        account.Loadouts.Add(loadout);
    }

    string ChooseName()
    {
        var free = Texts.Names.Where(n => server.Accounts.FindNick(n) is null).ToArray();
        while (true)
        {
            var name = PickRandom(free) ?? PickRandom(Texts.Names) + server.Random.Next(10, 1000);
            if (server.Accounts.FindNick(name) is null)
                return name;
        }
    }

    T? PickRandom<T>(IReadOnlyCollection<T> items) =>
        items.Count == 0 ? default : items.ElementAt(server.Random.Next(items.Count));
}
