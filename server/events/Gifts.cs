using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The gifts of the events, by the ITEMID that the client uses (content/Server/Gifts.csv).</summary>
public sealed class Gifts
{
    /// <summary>The kinds of a reward in messages about attendance and the supply box.</summary>
    public const byte ItemReward = 1, ConsumableReward = 2;

    /// <summary>The kinds of a consumable in these messages.</summary>
    public const byte TimedReward = 4;
    public const byte CountedReward = 6;

    readonly Dictionary<int, Goods> gifts =
        Table.Read("Server/Gifts").ToDictionary(row => row.Int("ITEMID"), Goods.Read);

    public Goods this[int id] => gifts[id];

    /// <summary>
    /// Writes the fields that all these messages begin with: six unused bytes and uint8 kind. For an item, int32
    /// serial, text code and uint32 total days follow; for a consumable uint8 kind of consumable and uint32 CID.
    /// </summary>
    public static void WriteHeader(Packet packet, Goods gift, Receipt receipt, DateTimeOffset now)
    {
        packet.WriteFixedText("", 6);
        if (receipt.Items is [var item])
        {
            packet.Write(ItemReward);
            packet.Write(item.Serial);
            packet.Write(item.Code);
            packet.Write(item.DaysLeft(now));
            return;
        }

        packet.Write(ConsumableReward);
        packet.Write(gift.Days >= ItemRules.Permanent ? CountedReward : TimedReward);
        packet.Write(gift.Id);
    }
}
