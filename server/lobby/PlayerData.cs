/*
 * Turns an account into the messages that fill the client's records, one player.Send per message.
 * SendAll picks the message and passes a writer, which appends the fields to the packet by
 * position, without names or tags. The order and width of the writes are therefore the format: a
 * value added, dropped or written with another type shifts what follows it. Lists are preceded by
 * their count, and remaining days are worked out from a time that the caller passes in. The
 * writers only read the account.
 */
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// The thirteen messages with the player's data. The client continues when it has received all of them, so each one
/// must be sent exactly once. Where a value doesn't show which field it is, a comment has its name in the client's
/// records.
/// </summary>
static class PlayerData
{
    public static void SendAll(Player player, LocalServer server)
    {
        var account = player.Account;
        // Read once, so that the days left of items, consumables, emblems and titles are measured
        // from the same moment.
        var now = server.Loop.Now;
        player.Send(KX_USERDATAINDB_NOTICE, p => WriteUser(p, account));
        player.Send(KX_CHARACTERDATAINDB_NOTICE, p => WriteCharacters(p, account));
        player.Send(KX_WAREDATAINDB_NOTICE, p => WriteLoadouts(p, account));
        player.Send(KX_ITEMDATAINDB_NOTICE, p => WriteItems(p, account.Items, now));
        player.Send(KX_CLANINFO_NOTICE, p => server.Community.Clans.WriteMembership(p, account));
        player.Send(KX_CHECKPCBANGIP_NOTICE, p => p.Write((byte)0)); // pcbang_type
        // The literal is an int32, so a single write of four zero bytes fills both fields.
        player.Send(KX_WEBITEMWAREDATA_ACK, p => p.Write(0)); // spray_item, db_id_of_applychangeitem: two int16
        player.Send(KX_RECYCLE_COIN_NOTICE, p => p.WriteInts(account.CoreCoins, account.NormalCoins));
        player.Send(KX_CLIENTITEM_NOTICE, p => WriteConsumables(p, account, now));
        player.Send(KX_VIPSERVERTICKET, p => p.Write(0)); // vipticket
        player.Send(KX_FACEBOOKINFO_NOTICE, WriteNoFacebook);
        player.Send(KX_EMBLEM_COMPLETELIST_NOTICE, p => WriteEmblems(p, account, now));
        player.Send(KX_TITLE_COMPLETELIST_NOTICE, p => WriteTitles(p, account, now));
    }

    static void WriteUser(Packet packet, Account account)
    {
        packet.WriteFixedText(account.Nick, 16);
        packet.WriteInts(account.Rank, 0, account.CurrentCharacter); // rank, duration, fg_usn
        packet.WriteFixedText("", 4); // nick_flag
        packet.WriteInts(account.Cash, account.Sp);
        packet.WriteInts(0, 0); // s_point, user_type
        packet.WriteInts(account.ClanCoins, account.CoreCoins, account.NormalCoins);
        packet.WriteInts(account.TutorialStage, account.Country);
    }

    public static void WriteCharacters(Packet packet, Account account)
    {
        // The count tells the reader where the list ends, so it has to match the entries written
        // by the loop. An account without characters gives just a zero.
        packet.Write((short)account.Characters.Count);
        foreach (var character in account.Characters)
        {
            packet.WriteInts(character.Serial, character.Exp, character.Wins, character.Losses, character.Kills,
                character.Deaths);
            packet.Write((ushort)character.Army);
            packet.Write((ushort)0); // skin
            // No count precedes these serials, so Worn must have the length that the client
            // expects. One serial more would push missionf and the characters after it back by
            // eight bytes.
            foreach (var serial in character.Worn)
                packet.Write((long)serial);

            packet.WriteFixedText("", 1); // missionf
        }
    }

    public static void WriteLoadouts(Packet packet, Account account)
    {
        packet.Write((short)account.Loadouts.Count);
        foreach (var loadout in account.Loadouts)
        {
            packet.Write(loadout.Serial);
            // The slots follow the serial without a count of their own, so their number is part of
            // the format as well.
            packet.WriteInts(loadout.Slots);
        }
    }

    /// <summary>
    /// Takes the list instead of the account, so a caller can also write a selection of items. The
    /// count is a uint16, which limits one message to 65535 items.
    /// </summary>
    public static void WriteItems(Packet packet, List<Item> items, DateTimeOffset now)
    {
        packet.Write((ushort)items.Count);
        packet.Write((byte)0); // unused
        foreach (var item in items)
        {
            packet.Write(item.Serial);
            packet.WriteFixedText(item.Code, 8);
            packet.Write(item.Condition);
            packet.Write((ushort)item.DaysLeft(now));
            packet.Write((byte)item.Grade);
            // The casts set the width: these three zeros take one byte each, while the plain 0 for
            // bulletmark takes four.
            packet.Write((byte)0); // enchant_grade2
            packet.Write((byte)0); // enchant_type
            packet.Write((byte)0); // itemvalue
            packet.Write(0); // bulletmark
            packet.WriteFixedText("", 1); // missionf
        }
    }

    static void WriteConsumables(Packet packet, Account account, DateTimeOffset now)
    {
        packet.Write((short)account.Consumables.Count);
        foreach (var consumable in account.Consumables)
        {
            packet.Write(consumable.Code);
            packet.Write(consumable.DaysLeft(now));
            packet.Write((byte)consumable.Count);
        }

        // These four values come once, after the list. With no consumables they directly follow
        // the zero count.
        packet.Write(false); // knife_doubleup
        packet.Write(0); // recoilbox_bronze_count
        packet.Write(0); // recoilbox_silver_count
        packet.Write(0); // recoilbox_gold_count
    }

    static void WriteNoFacebook(Packet packet)
    {
        packet.Write(""); // fb_email
        packet.Write(""); // fb_id
        packet.Write(""); // fb_access_token
        packet.Write(-1); // fb_auto_login
    }

    static void WriteEmblems(Packet packet, Account account, DateTimeOffset now)
    {
        // The account's current emblem comes before the count, and both are int32, unlike the
        // 16-bit counts of characters, loadouts, items and consumables.
        packet.WriteInts(account.Emblem, account.Emblems.Count);
        foreach (var emblem in account.Emblems)
        {
            packet.Write(emblem.Id);
            packet.Write(true); // check
            packet.WriteInts(emblem.DaysLeft(now), 0); // timeleft, emblem_effect
        }
    }

    /// <summary>
    /// Same layout as the emblems, except that an entry ends with its days left and has no effect
    /// value after them.
    /// </summary>
    static void WriteTitles(Packet packet, Account account, DateTimeOffset now)
    {
        packet.WriteInts(account.Title, account.Titles.Count);
        foreach (var title in account.Titles)
        {
            packet.Write(title.Id);
            packet.Write(true); // check
            packet.Write(title.DaysLeft(now));
        }
    }
}
