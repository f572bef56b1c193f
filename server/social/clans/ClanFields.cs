using System.Globalization;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Fields that many clan messages share.</summary>
static class ClanFields
{
    public const int RowsInPage = 10;

    /// <summary>
    /// Returns the rows of a page, starting at 1. After the last page the result is empty, which ends the client's
    /// requests.
    /// </summary>
    public static List<T> Page<T>(this IEnumerable<T> rows, int page) =>
        page < 1 ? [] : [.. rows.Skip((page - 1) * RowsInPage).Take(RowsInPage)];

    /// <summary>uint16 lowest rank, uint16 1 if anybody may join.</summary>
    public static void WriteTerms(this Packet packet, Clan clan)
    {
        packet.Write((ushort)clan.Limit);
        packet.Write((ushort)(clan.IsOpen ? 1 : 0));
    }

    /// <summary>Reads the same fields from a request. Returns null if they are invalid.</summary>
    public static (int Limit, bool IsOpen)? ReadTerms(this Packet packet)
    {
        packet.Read(out ushort limit);
        packet.Read(out ushort kind);
        return limit < Clan.LowestRanks.Length && kind <= 1 ? (limit, kind == 1) : null;
    }

    public static void WriteMark(this Packet packet, Clan clan) => packet.Write($"{clan.Mark}");

    public static void WriteDay(this Packet packet, DateTimeOffset day) =>
        packet.Write(day.ToString("yyyy.MM.dd", CultureInfo.InvariantCulture));

    /// <summary>Writes stats twice, for all time and for the season, because there is only one season.</summary>
    public static void WriteTwice(this Packet packet, Action write)
    {
        write();
        write();
    }
}
