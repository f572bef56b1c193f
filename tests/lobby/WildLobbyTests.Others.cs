/*
 * Makes computer players act on the server in ways that reach the player's client. Act calls
 * LetOthersAct about once in twelve moves; it draws a deed and a bot, and runs the deed through
 * OnServer. Some deeds check their own conditions and quietly do nothing, yet the trail names them
 * all the same.
 */
using Ironveil.Server;

namespace Ironveil.Tests;

// Other players act while the test clicks.
public partial class WildLobbyTests
{
    /// <summary>Lets one of the bots do something that the player notices.</summary>
    void LetOthersAct()
    {
        Action<Player, Player>[] deeds =
        [
            InviteToRoom, Kick, AskForFriendship, EndFriendship, Rename, Whisper, InviteToClan, ChangeClan, SendMail,
        ];
        var deed = deeds[chance.Next(deeds.Length)];
        // The bots are only known on the server, so a fraction is drawn instead of an index. It is
        // below 1 and stays in range: 0.5 of 12 bots gives index 6.
        var choice = chance.NextDouble();
        OnServer(() =>
        {
            if (Server.FindPlayer(Account) is not { IsInLobby: true, Channel: { } channel } player)
                return;

            // Sorting makes the same fraction pick the same bot, whatever order the channel lists
            // them in.
            var bots = channel.Players.Where(p => p.IsBot).OrderBy(p => p.Id).ToArray();
            if (bots.Length > 0)
                deed(player, bots[(int)(choice * bots.Length)]);
        });
        trail.Add($"({deed.Method.Name})");
    }

    static void InviteToRoom(Player player, Player bot)
    {
        if (player.Seat is null && bot.Seat?.Room is { IsListed: true })
            MemberArea.SendInvitation(bot, player, "Come");
    }

    static void Kick(Player player, Player bot)
    {
        // The pattern keeps the room in a variable, so it can still be used once the player has
        // left it.
        if (player.Seat is not { IsHost: false, Room: var room })
            return;

        room.Leave(player);
        room.KickedPlayers.Add(player);
        player.Notify(KX_FORCEDLEAVEROOM_ACK);
    }

    void AskForFriendship(Player player, Player bot) =>
        Server.Community.Friendships.SendRequest(bot.Account, player.Account);

    void EndFriendship(Player player, Player bot) =>
        Server.Community.Friendships.Remove(bot.Account, player.Account);

    /// <summary>
    /// The id before the x keeps names of different bots apart: bot 7 becomes Bot7x0 to Bot7x999.
    /// </summary>
    void Rename(Player player, Player bot)
    {
        // The game doesn't tell the members of a room.
        if (bot.Seat is null)
            Server.Accounts.Rename(bot.Account, $"Bot{bot.Id}x{chance.Next(1000)}");
    }

    static void Whisper(Player player, Player bot) => ChatArea.Whisper(bot, player, "hi");

    void InviteToClan(Player player, Player bot)
    {
        var clans = Server.Community.Clans;
        if (clans.Of(player.Account) is null && clans.Of(bot.Account) is { } clan)
            clans.Invite(clan, bot.Account, player);
    }

    /// <summary>Removes the player from their clan, or promotes them, or another one.</summary>
    void ChangeClan(Player player, Player bot)
    {
        var clans = Server.Community.Clans;
        if (clans.Of(player.Account) is not { } clan)
            return;

        var member = clan.Find(player.Account)!;
        if (member == clan.Master)
            return;

        // The bot's id only serves as a die here. Even ids remove the player, so 6 does too; 9
        // makes an admin, and 7 gives the lower branch's grade.
        if (bot.Id % 2 == 0)
            clans.Remove(clan, member, REWARD_REASON.RR_KICK_NOTICE);
        else
            clans.Promote(clan, member, bot.Id % 3 == 0 ? GradeInClan.GRADE_ADMIN : GradeInClan.GRADE_STEP);
    }

    void SendMail(Player player, Player bot)
    {
        const int gift = 111;
        Server.Post.Send(player.Account, MailTitle.Event, gift);
    }
}
