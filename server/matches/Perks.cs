using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Items that have an effect in every match while a player owns them. The value is the CID in the table Webitems.
/// </summary>
public enum Perk
{
    AllLoadouts = (int)LoadoutRules.ExtraItem,
    WeaponPickUp = 1101,
    QuickDraw = 1102,
    BlastGuard = 1103,
    DoublePoints = 1105,
    DoubleSp = 1106,
    NoDeathPenalty = 1107,
}

public static class Perks
{
    public static bool Has(this Account account, Perk perk) => account.FindConsumable((int)perk) is not null;

    /// <summary>
    /// uint16 member, uint16, text name colour, bool, bool, text crosshair, sixteen bools, uint16 spray, uint16
    /// disguise, rainbow. Values that no client uses stay off.
    /// </summary>
    public static void WritePerks(this Packet packet, Player player)
    {
        const int unusedFlags = 9;
        var account = player.Account;
        packet.Write(player.Id);
        packet.Write(player.Id); // not read
        packet.Write(account.NameColour);
        packet.Write(account.Has(Perk.DoubleSp));
        packet.Write(false); // pcbang
        packet.Write(""); // crosshair
        packet.Write(account.Has(Perk.WeaponPickUp));
        packet.Write(account.Has(Perk.QuickDraw));
        packet.Write(false); // headshotpoint_5
        packet.Write(account.Has(Perk.BlastGuard));
        for (var i = 0; i < unusedFlags; i++)
            packet.Write(false);

        packet.Write(account.Has(Perk.NoDeathPenalty));
        packet.Write(account.Has(Perk.DoublePoints));
        packet.Write(account.Has(Perk.AllLoadouts));
        packet.Write((ushort)0); // spray_id
        packet.Write((ushort)0); // disguise_character
        packet.WriteNoLetterColours();
    }
}
