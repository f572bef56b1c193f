namespace Ironveil.Server;

/// <summary>What a player owns at first.</summary>
static class StartingKit
{
    /// <summary>Codes of the table Weapon, each with its slot in a loadout.</summary>
    static readonly (int Slot, string Code)[] Weapons = [];

    public static void Give(Account account)
    {
        account.Cash = 1000;
        account.Sp = 50000;

        var loadouts = new[] { new Loadout(), new Loadout() };
        foreach (var (slot, code) in Weapons)
        {
            var item = new Item { Serial = account.NextSerial(), Code = code };
            account.Items.Add(item);
            foreach (var loadout in loadouts)
                loadout.Slots[slot] = item.Serial;
        }

        foreach (var loadout in loadouts)
        {
            loadout.Serial = account.NextSerial();
            account.Loadouts.Add(loadout);
        }

        account.Characters.Add(new Character { Serial = account.NextSerial(), Army = 1 });
        account.CurrentCharacter = account.Characters[0].Serial;
    }
}
