namespace Ironveil.Client;

/// <summary>Reads what many messages about other players have in common.</summary>
public static class SocialFields
{
    /// <summary>As many rows as the message announces, or as it has.</summary>
    public static List<T> ReadRows<T>(this Packet packet, long count, Func<Packet, T> read)
    {
        var rows = new List<T>();
        for (; count > 0 && packet.IsRemainData(); count--)
        {
            var left = packet.BytesLeft;
            rows.Add(read(packet));
            // A rest that is too short for any field would stay for ever.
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

    /// <summary>Passes over numbers of four bytes that nothing shows.</summary>
    public static void SkipNumbers(this Packet packet, int count)
    {
        for (; count > 0; count--)
            packet.Read(out int _);
    }
}
