namespace Ironveil.Client;

/// <summary>Reads lists and single values. A count from the network never drives a loop by itself.</summary>
public static class PacketRows
{
    /// <summary>
    /// Reads as many rows as the message announces, or as many as it contains if there are fewer. Use
    /// <see cref="ReadAll"/> where half a list would be worse than none.
    /// </summary>
    /// <param name="minRowSize">The minimum size of a row in bytes. A shorter remainder is not read.</param>
    public static List<T> ReadRows<T>(this Packet packet, long count, Func<Packet, T> read, int minRowSize = 1)
    {
        var rows = new List<T>();
        for (; count > 0 && packet.BytesLeft >= minRowSize; count--)
        {
            var before = packet.BytesLeft;
            rows.Add(read(packet));
            // Stop if the remaining bytes are too few for any field.
            if (packet.BytesLeft == before)
                break;
        }

        return rows;
    }

    /// <summary>
    /// Fills a list with as many rows as the message announces. If it is too short for them, this returns false and
    /// leaves the list as it was.
    /// </summary>
    /// <param name="minRowSize">The minimum size of a row in bytes.</param>
    public static bool ReadAll<T>(this Packet packet, long count, int minRowSize, Func<Packet, T> read, List<T> into)
    {
        if (!packet.CanHold(count, minRowSize))
            return false;

        into.Clear();
        for (var i = 0; i < count; i++)
            into.Add(read(packet));

        return true;
    }

    /// <summary>uint16 count, and that many rows.</summary>
    public static List<T> NextRows<T>(this Packet packet, Func<Packet, T> read)
    {
        packet.Read(out ushort count);
        return packet.ReadRows(count, read);
    }

    public static int NextInt(this Packet packet)
    {
        packet.Read(out int value);
        return value;
    }

    public static string NextText(this Packet packet)
    {
        packet.Read(out string value);
        return value;
    }

    public static List<int> ReadInts(this Packet packet, long count) => packet.ReadRows(count, NextInt, sizeof(int));

    /// <summary>Reads the uint16 id of each player, and a byte about that player.</summary>
    public static List<(ushort Id, byte Value)> ReadMembers(this Packet packet, long count) => packet.ReadRows(
        count,
        p =>
        {
            p.Read(out ushort id);
            p.Read(out byte value);
            return (id, value);
        },
        minRowSize: 3);
}
