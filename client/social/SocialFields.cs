namespace Ironveil.Client;

/// <summary>Reads fields that many messages about other players share.</summary>
public static class SocialFields
{
    /// <summary>Reads as many rows as the message announces, or as many as it contains if there are fewer.</summary>
    public static List<T> ReadRows<T>(this Packet packet, long count, Func<Packet, T> read)
    {
        var rows = new List<T>();
        for (; count > 0 && packet.IsRemainData(); count--)
        {
            var left = packet.BytesLeft;
            rows.Add(read(packet));
            // Stop if the remaining bytes are too few for any field.
            if (packet.BytesLeft == left)
                break;
        }

        return rows;
    }

    public static (byte Kind, string Nickname, string Text) ReadChatLine(this Packet packet)
    {
        packet.Read(out byte kind);
        packet.Read(out string nickname);
        packet.Read(out string text);
        return (kind, nickname, text);
    }

    /// <summary>Skips 32-bit numbers that aren't displayed.</summary>
    public static void SkipNumbers(this Packet packet, int count)
    {
        for (; count > 0; count--)
            packet.Read(out int _);
    }
}
