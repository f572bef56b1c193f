using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Using consumables: a name change, a name colour, and boxes with contents (content/Server/Contents.csv).
/// </summary>
public sealed class UseArea
{
    const sbyte Done = 1, Refused = -1, NotNow = -90;

    readonly LocalServer server;
    readonly HashSet<string> colours = [.. Table.Read("Colors").Select(r => r["Code"])];

    /// <summary>The contents of each box, by its CID.</summary>
    readonly ILookup<int, Content> contents = Table.Read("Server/Contents")
        .ToLookup(row => row.Int("CID"), row => new Content(Goods.Read(row), row.Int("WEIGHT")));

    public UseArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_SETITEMATTRIBUTE_REQ, Use);
        // Nothing to do when the player keeps the old name, because checking a name doesn't reserve it.
        lobby.On(KX_PLATFORM_NICKNAME_SEND_REQ, (_, _) => { });
    }

    /// <param name="Weight">
    /// 0 for goods that are always in the box. Of the others, the box gives one, drawn by weight: a weapon or an outfit
    /// item.
    /// </param>
    sealed record Content(Goods Goods, int Weight);

    /// <summary>
    /// Request: uint16 CID, text: the name, the colour, or "1". Answer: int8 result. If a box gives a drawn prize, the
    /// answer of a purchase is sent instead (<see cref="SendItem"/>).
    /// </summary>
    void Use(Player player, Packet packet)
    {
        packet.Read(out ushort cid);
        packet.Read(out string text);
        // Only counted pieces can be used up. They are stored as permanent.
        if (player.Account.FindConsumable(cid) is not { IsPermanent: true })
            Answer(player, Refused);
        else if (cid == ItemRules.NameChange)
            Rename(player, text);
        else if (cid == ItemRules.NameColour)
            Colour(player, text);
        else
            Open(player, cid);
    }

    static void Answer(Player player, sbyte result) => player.Send(KX_SETITEMATTRIBUTE_ACK, p => p.Write(result));

    void Rename(Player player, string nick)
    {
        if (nick == player.Account.Nick || !NicknameArea.IsAllowed(nick)
            || !server.Accounts.Rename(player.Account, nick))
            Answer(player, Refused);
        else
            Apply(player, ItemRules.NameChange, KX_PLATFORM_CHANGENICKNAME_NOTICE, nick);
    }

    void Colour(Player player, string code)
    {
        if (!colours.Contains(code))
        {
            Answer(player, Refused);
            return;
        }

        player.Account.NameColour = code;
        Apply(player, ItemRules.NameColour, KX_PLATFORM_CHANGENICKNAMECOLOR_NOTICE, code);
    }

    /// <summary>Removes the item and tells the room: uint16 member, text.</summary>
    void Apply(Player player, uint cid, Message notice, string text)
    {
        server.Transactions.Pay(player.Account, Goods.Consumable((int)cid));
        Answer(player, Done);
        player.Seat?.Room.Notify(notice, p =>
        {
            p.Write(player.Id);
            p.Write(text);
        });
    }

    void Open(Player player, int cid)
    {
        var account = player.Account;
        if (!contents.Contains(cid))
        {
            Answer(player, Refused);
            return;
        }

        Goods[] price = [Goods.Consumable(cid)];
        Goods[] fixedContents = [.. contents[cid].Where(c => c.Weight == 0).Select(c => c.Goods)];
        var prize = DrawPrize(cid);
        Goods[] allContents = prize is null ? fixedContents : [.. fixedContents, prize.Value];
        if (server.Transactions.Check(account, price, allContents) != DealFault.None)
        {
            Answer(player, NotNow);
            return;
        }

        // Give these first, so that the client has them when it updates its item list.
        server.Transactions.Give(account, fixedContents);
        if (prize is null)
            server.Transactions.Deal(account, price, [], _ => Answer(player, Done));
        else
            server.Transactions.Deal(account, price, [prize.Value],
                receipt => SendItem(player, receipt.Items[0]), isQuiet: true);
    }

    Goods? DrawPrize(int cid)
    {
        var prizes = contents[cid].Where(c => c.Weight > 0).ToList();
        return prizes.Count == 0 ? null : server.Random.Draw(prizes, c => c.Weight).Goods;
    }

    /// <summary>int8 result, int32 serial, uint16 days, uint8 value, uint8 level, two more bytes, text code.</summary>
    void SendItem(Player player, Item item) => player.Send(KX_BUYARMS_ACK, p =>
    {
        p.Write(Done);
        p.Write(item.Serial);
        p.Write((ushort)item.DaysLeft(server.Loop.Now));
        p.Write((byte)0); // itemvalue
        p.Write((byte)item.Grade);
        p.Write((byte)0); // enchant_grade2
        p.Write((byte)0); // enchant_type
        p.Write(item.Code);
    });
}
