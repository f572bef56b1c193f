using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What everybody may see of a player: his figures, his clan, and what he carries and wears.</summary>
public sealed class ProfileArea
{
    readonly LocalServer server;

    public ProfileArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_USER_PROFILE_CHECK_REQ, (player, packet) => player.Send(KX_USER_PROFILE_CHECK_ACK, p => p.Write(ReadPlayer(packet) is null ? 0 : 1)));
        lobby.On(KX_USER_PROFILE_REQ, Show);
    }

    /// <summary>text nickname.</summary>
    Account? ReadPlayer(Packet packet)
    {
        packet.Read(out string nick);
        return server.Accounts.FindNick(nick);
    }

    /// <summary>The client opens the profile when it has all six parts.</summary>
    void Show(Player player, Packet packet)
    {
        if (ReadPlayer(packet) is not { } account)
        {
            player.Send(KX_USER_PROFILE_INFO_NOTICE, p => p.Write(""));
            return;
        }

        var worn = account.Character?.Worn ?? new int[OwnedCharacter.WornPlaces];
        var carried = account.Loadouts.SelectMany(l => l.Slots).Concat(worn).Distinct().Select(account.FindItem).OfType<Item>().ToList();
        var inClan = account.ClanCareer;
        player.Send(KX_PLATFORM_CLAN_USER_RECORD_NOTICE, p => p.WriteInts(
            inClan.Wins, inClan.Losses, inClan.Kills, inClan.Deaths, inClan.Assists, inClan.Hits, inClan.GoodHits, inClan.HeadKills, inClan.Matches));
        player.Send(KX_USER_PROFILE_WAREINFO_NOTICE, p => PlayerData.WriteLoadouts(p, account));
        player.Send(KX_USER_PROFILE_CHARACTERINFO_NOTICE, p =>
        {
            p.Write((ushort)(account.Character?.Army ?? 0));
            foreach (var serial in worn)
                p.Write((long)serial);
        });
        player.Send(KX_USER_PROFILE_ITEMINFO_NOTICE, p => PlayerData.WriteItems(p, carried, server.Loop.Now));
        player.Send(KX_USER_CLAN_IDCARD_ETCINFO_NOTICE, p =>
        {
            // Id, name, place of the mark, mark.
            p.Write(account.ClanName);
            p.Write(account.ClanName);
            p.Write("");
            p.Write("");
        });
        player.Send(KX_USER_PROFILE_INFO_NOTICE, p => WriteFigures(p, account));
    }

    static void WriteFigures(Packet packet, Account account)
    {
        var career = account.Career;
        packet.Write(account.Nick);
        packet.WriteInts(account.Rank, account.Emblem, account.Title, career.Wins, career.Losses, career.Kills, career.Deaths);
        packet.WriteInts(0, 0, career.Hits, career.Rounds, 0, career.GoodHits, career.HeadKills, 0);
        packet.WriteInts(career.Assists, career.RoundsSurvived, career.Rounds, career.Missions, account.Country);
    }
}
