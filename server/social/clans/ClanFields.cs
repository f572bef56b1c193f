using System.Globalization;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What the messages about clans have in common.</summary>
static class ClanFields
{
    public const int RowsInPage = 10;

    /// <summary>The rows of a page, which counts from 1. Behind the end there are none: that ends the client's asking.</summary>
    public static List<T> Page<T>(this IEnumerable<T> rows, int page) => page < 1 ? [] : [.. rows.Skip((page - 1) * RowsInPage).Take(RowsInPage)];

    /// <summary>uint16 lowest rank, uint16 1 when everybody may join.</summary>
    public static void WriteTerms(this Packet packet, Clan clan)
    {
        packet.Write((ushort)clan.Limit);
        packet.Write((ushort)(clan.IsOpen ? 1 : 0));
    }

    /// <summary>The same as a client asks for them; null when there are no such.</summary>
    public static (int Limit, bool IsOpen)? ReadTerms(this Packet packet)
    {
        packet.Read(out ushort limit);
        packet.Read(out ushort kind);
        return limit < Clan.LowestRanks.Length && kind <= 1 ? (limit, kind == 1) : null;
    }

    public static void WriteMark(this Packet packet, Clan clan) => packet.Write($"{clan.Mark}");

    public static void WriteDay(this Packet packet, DateTimeOffset day) => packet.Write(day.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture));

    /// <summary>Figures go out for all time and for the season, and there is only one season.</summary>
    public static void WriteTwice(this Packet packet, Action write)
    {
        write();
        write();
    }
}
