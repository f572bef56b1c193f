using System.Text.Json;

namespace Ironveil.Server;

/// <summary>What a player owns at first: content/Server/NewPlayer.json.</summary>
public sealed class StartingKit
{
    public int Cash { get; set; }

    public int Sp { get; set; }

    /// <summary>DEFINEID of the table Force.</summary>
    public int Army { get; set; }

    /// <summary>For each loadout the ITEMCODE in a slot; see <see cref="Loadout.Slots"/>.</summary>
    public Dictionary<int, string>[] Loadouts { get; set; } = [];

    public static StartingKit Read() =>
        Assets.Load<TextAsset>("Server/NewPlayer") is { } file ? JsonSerializer.Deserialize<StartingKit>(file.Text)! : new StartingKit();

    public void Give(Account account)
    {
        account.Cash = Cash;
        account.Sp = Sp;
        foreach (var code in Loadouts.SelectMany(l => l.Values).Distinct())
            account.Items.Add(new Item { Serial = account.NextSerial(), Code = code });

        foreach (var weapons in Loadouts)
        {
            var loadout = new Loadout { Serial = account.NextSerial() };
            foreach (var (slot, code) in weapons)
                loadout.Slots[slot] = account.Items.Find(i => i.Code == code)!.Serial;

            account.Loadouts.Add(loadout);
        }

        account.Characters.Add(new OwnedCharacter { Serial = account.NextSerial(), Army = Army });
        account.CurrentCharacter = account.Characters[0].Serial;
    }
}
