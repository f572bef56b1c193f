using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// Chat in channels, rooms and clans, and whispers. The sender's name always comes from the connection. Messages are
/// not sent back to the sender, whose client has already shown them.
/// </summary>
public sealed class ChatArea
{
    /// <summary>The maximum number of letters in a line.</summary>
    const int MaxLineLength = 200;

    /// <summary>During a match, clients only accept clan messages of this kind.</summary>
    const byte ClanKind = 1;

    readonly LocalServer server;

    public ChatArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_CHATINCHANNELALL_REQ, ToChannel);
        lobby.On(KX_CHATINROOMALL_REQ, ToRoom);
        lobby.On(KX_MESSENGER_EX_ALLCHAT_REQ, ToClan);
        lobby.On(KX_MESSENGER_EX_WHISPER_REQ, ToPlayer);
    }

    /// <summary>uint8 kind, text.</summary>
    static void ToChannel(Player player, Packet packet)
    {
        packet.Read(out byte _);
        SayInChannel(player, packet.ReadLine(MaxLineLength));
    }

    public static void SayInChannel(Player speaker, string text) =>
        Say(speaker, speaker.Channel?.Players.Where(p => p.IsInLobby) ?? [], KX_CHATINCHANNELALL_ACK, kind: 0, text);

    /// <summary>uint8 kind, text. In a match, team messages are only sent to the team.</summary>
    static void ToRoom(Player player, Packet packet)
    {
        packet.Read(out byte kind);
        if (player.Seat is not { } seat)
            return;

        var isForTeam = (CHATTINGTYPE)kind is not (CHATTINGTYPE.Room or CHATTINGTYPE.Individual);
        var receivers = seat.Room.Seats
            .Where(other => !isForTeam || other.Team == seat.Team)
            .Select(other => other.Player);
        Say(player, receivers, KX_CHATINROOMALL_ACK, kind, packet.ReadLine(MaxLineLength));
    }

    /// <summary>uint8 kind, text.</summary>
    void ToClan(Player player, Packet packet)
    {
        packet.Read(out byte _);
        if (server.Community.Clans.Of(player.Account) is not { } clan
            || packet.ReadLine(MaxLineLength) is not { Length: > 0 } text)
            return;

        SayInClan(player, server.Community.Clans.OnlineMembers(clan), text);
        server.Community.SocialBots.OnClanChat(clan);
    }

    public static void SayInClan(Player speaker, IEnumerable<Player> members, string text) =>
        Say(speaker, members, KX_MESSENGER_EX_ALLCHAT_ACK, ClanKind, text);

    /// <summary>uint8 kind, text partner, text. Messages to players who are offline are lost.</summary>
    void ToPlayer(Player player, Packet packet)
    {
        packet.Read(out byte _);
        packet.Read(out string nick);
        if (server.FindPlayer(server.Accounts.FindNick(nick)) is not { } partner
            || packet.ReadLine(MaxLineLength) is not { Length: > 0 } text)
            return;

        Whisper(player, partner, text);
        if (partner.IsBot)
            server.Community.SocialBots.OnWhisper(partner, player.Account);
    }

    public static void Whisper(Player speaker, Player partner, string text) =>
        Say(speaker, [partner], KX_MESSENGER_EX_WHISPER_ACK, kind: 0, text);

    /// <summary>uint8 kind, text speaker, text.</summary>
    static void Say(Player speaker, IEnumerable<Player> receivers, Message message, byte kind, string text)
    {
        if (text.Length == 0 || !speaker.Account.HasName)
            return;

        var frame = Link.Pack(message, p =>
        {
            p.Write(kind);
            p.Write(speaker.Account.Nick);
            p.Write(text);
        });
        foreach (var receiver in receivers.Where(r => r != speaker))
            receiver.NotifyUnlessFlooded(frame);
    }
}
