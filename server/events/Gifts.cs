using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The gifts of the events, by the ITEMID that the client uses (content/Server/Gifts.csv).</summary>
public sealed class Gifts
{
    readonly Dictionary<int, Goods> gifts =
        Table.Read("Server/Gifts").ToDictionary(row => row.Int("ITEMID"), Goods.Read);

    public Goods this[int id] => gifts[id];

    /// <summary>
    /// Writes the fields that all these messages begin with: six unused bytes and uint8 kind. For an item, int32
    /// serial, text code and uint32 total days follow; for a consumable uint8 kind of consumable and uint32 CID.
    /// </summary>
    public static void WriteHeader(Packet packet, Goods gift, Receipt receipt, DateTimeOffset now)
    {
        packet.WriteZeros(6);
        if (receipt.Items is [var item])
        {
            packet.Write(RewardKind.Item);
            packet.Write(item.Serial);
            packet.Write(item.Code);
            packet.Write(item.DaysLeft(now));
            return;
        }

        packet.Write(RewardKind.Consumable);
        packet.Write(gift.Days >= ItemRules.Permanent ? RewardKind.CountedConsumable : RewardKind.TimedConsumable);
        packet.Write(gift.Id);
    }
}
