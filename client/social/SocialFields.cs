namespace Ironveil.Client;

/// <summary>Reads fields that many messages about other players share.</summary>
public static class SocialFields
{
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
