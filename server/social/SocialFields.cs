using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Where a player is. 0 means no channel or room.</summary>
readonly record struct PlayerLocation(bool IsOnline, byte Server, byte Channel, ushort Room);

/// <summary>Fields that many messages about other players share.</summary>
static class SocialFields
{
    public static PlayerLocation LocationOf(this LocalServer server, Account account)
    {
        if (server.FindPlayer(account) is not { } player)
            return default;

        var lobby = server.Lobbies.FirstOrDefault(l => l.FindPlayer(player.Id) == player);
        return new PlayerLocation(true, (byte)(lobby?.Number ?? 0), player.Channel?.Number ?? 0,
            player.Seat?.Room.Id ?? 0);
    }

    /// <summary>int32 rank, emblem, effect of the emblem, title, effect of the title.</summary>
    public static void WriteAppearance(this Packet packet, Account account)
    {
        const int noEffect = 0;
        packet.WriteInts(account.Rank, account.Emblem, noEffect, account.Title, noEffect);
    }

    /// <summary>Reads a text written by a player, cut to a maximum number of letters.</summary>
    public static string ReadLine(this Packet packet, int maxLength)
    {
        packet.Read(out string text);
        if (text.Length <= maxLength)
            return text;

        // Some characters consist of two chars, which belong together.
        var splitsCharacter = char.IsHighSurrogate(text[maxLength - 1]);
        return text[..(splitsCharacter ? maxLength - 1 : maxLength)];
    }

    /// <summary>uint16 count, and the rows.</summary>
    public static void WriteRows<T>(this Packet packet, IReadOnlyCollection<T> rows, Action<T> write)
    {
        packet.Write((ushort)rows.Count);
        foreach (var row in rows)
            write(row);
    }
}
