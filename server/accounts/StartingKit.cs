using System.Text.Json;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The initial items of a player, from content/Server/NewPlayer.json.</summary>
public sealed class StartingKit
{
    public int Cash { get; set; }

    public int Sp { get; set; }

    /// <summary>The balances other than SP and cash.</summary>
    public Dictionary<GoodsKind, int> Coins { get; set; } = [];

    /// <summary>Initial experience. Without it, the first rank would last six times as long as the second.</summary>
    public int Exp { get; set; }

    /// <summary>A DEFINEID of the table Force.</summary>
    public int Army { get; set; }

    /// <summary>The ITEMCODE for each slot, for each loadout. See <see cref="Loadout.Slots"/>.</summary>
    public Dictionary<int, string>[] Loadouts { get; set; } = [];

    public static StartingKit Read() =>
        Assets.Load<TextAsset>("Server/NewPlayer") is { } file
            ? JsonSerializer.Deserialize<StartingKit>(file.Text)!
            : new StartingKit();

    public void Give(Account account)
    {
        account.Cash = Cash;
        account.Sp = Sp;
        account.Coins = new(Coins);
        foreach (var weapons in Loadouts)
        {
            var loadout = new Loadout { Serial = account.NextSerial() };
            foreach (var (slot, code) in weapons)
            {
                // The same grenades are in all loadouts, but any other weapon is in one only.
                var item = LoadoutRules.ThrownSlots.Contains(slot) ? account.Items.Find(i => i.Code == code) : null;
                if (item is null)
                {
                    item = new Item { Serial = account.NextSerial(), Code = code };
                    account.Items.Add(item);
                }

                loadout.Slots[slot] = item.Serial;
            }

            account.Loadouts.Add(loadout);
        }

        account.Characters.Add(new OwnedCharacter { Serial = account.NextSerial(), Army = Army, Exp = Exp });
        account.CurrentCharacter = account.Characters[0].Serial;
    }
}
