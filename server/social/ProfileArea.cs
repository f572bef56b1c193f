using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The public profile of a player: statistics, clan, weapons and outfit.</summary>
public sealed class ProfileArea
{
    readonly LocalServer server;

    public ProfileArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_USER_PROFILE_CHECK_REQ, (player, packet) =>
            player.Send(KX_USER_PROFILE_CHECK_ACK, p => p.Write(ReadPlayer(packet) is null ? 0 : 1)));
        lobby.On(KX_USER_PROFILE_REQ, SendProfile);
        lobby.On(KX_CHARACTERINFOC_REQ, (player, packet) =>
        {
            // Some requests have four bytes and some have two. No id needs more than two.
            packet.Read(out ushort id);
            if (lobby.FindPlayer(id) is not { Account: var account })
                return;

            player.Send(KX_CHARACTERINFOC_ACK, p => WriteRecord(p, account));
            player.Send(KX_CLAN_USER_IDCARD_CLANGAMEINFO_NOTICE, p => WriteClanCard(p, account.ClanCareer));
        });
    }

    /// <summary>text nickname.</summary>
    Account? ReadPlayer(Packet packet)
    {
        packet.Read(out string nick);
        return server.Accounts.FindNick(nick);
    }

    /// <summary>Sends a profile in six parts. The client opens it when all of them have arrived.</summary>
    void SendProfile(Player player, Packet packet)
    {
        if (ReadPlayer(packet) is not { } account)
        {
            // The client takes an empty name as "no such player".
            player.Send(KX_USER_PROFILE_INFO_NOTICE, p => p.Write(""));
            return;
        }

        var worn = account.Character?.Worn ?? new int[OwnedCharacter.OutfitSlotCount];
        var serials = account.Loadouts.SelectMany(l => l.Slots).Concat(worn).Distinct();
        var carried = serials.Select(account.FindItem).OfType<Item>().ToList();
        var inClan = account.ClanCareer;
        player.Send(KX_PLATFORM_CLAN_USER_RECORD_NOTICE, p => p.WriteInts(
            inClan.Wins, inClan.Losses, inClan.Kills, inClan.Deaths, inClan.Assists, inClan.Hits, inClan.GoodHits,
            inClan.HeadKills, inClan.Matches));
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
            p.Write(account.ClanName); // clan_id
            p.Write(account.ClanName); // clan_name
            p.Write(""); // clan_mark_position
            p.Write(""); // clan_mark
        });
        player.Send(KX_USER_PROFILE_INFO_NOTICE, p => WriteStats(p, account));
    }

    /// <summary>The profile in a single message, with computed rates and without the name.</summary>
    static void WriteRecord(Packet packet, Account account)
    {
        var career = account.Career;
        var rates = RatesOf(career);
        packet.Write((byte)account.Rank);
        packet.Write(rates.Wins);
        packet.Write(rates.KillsPerDeath);
        packet.Write(rates.GoodHits);
        packet.Write(rates.Survived);
        packet.Write((ushort)(account.Character?.Army ?? 0));
        packet.Write(0); // dwTotalEscape
        packet.Write(career.Assists);
        packet.Write(career.AssistsPerRound);
        packet.Write(career.HeadKills);
        packet.Write(0); // dwTotalFriend_Kill
        packet.Write(career.Missions);
        packet.Write(account.ClanName);
        packet.Write(""); // unused
        packet.WriteInts(account.Emblem, account.Title);
        packet.Write(0); // unused
        packet.WriteNoLetterColours();
        packet.WriteInts(career.Wins, career.Losses);

        packet.Write(""); // the player's description
        packet.Write((byte)0); // unused
        packet.Write(""); // the clan's mark
        packet.Write(account.ClanName); // the clan's id
        packet.Write((ushort)0); // unused
        packet.Write((ushort)account.Loadouts.Count);
        // The client skips this one. It shows the kind that was written after the rates.
        packet.Write((byte)0); // the kind of character
        foreach (var loadout in account.Loadouts)
            WriteGroup(loadout.Slots, isWeapons: true);

        WriteGroup(account.Character?.Worn ?? [], isWeapons: false);

        // uint8 count; for each item text code and uint8 grade, for a weapon also a second grade and its kind.
        void WriteGroup(int[] serials, bool isWeapons)
        {
            var items = serials.Select(account.FindItem).OfType<Item>().ToList();
            packet.Write((byte)items.Count);
            foreach (var item in items)
            {
                packet.Write(item.Code);
                packet.Write((byte)item.Grade);
                if (!isWeapons)
                    continue;

                packet.Write((byte)0); // enchantgrade2
                packet.Write((byte)0); // enchanttype
            }
        }
    }

    /// <summary>
    /// Fills the clan page of an open profile. For all time and then for the season, which is the same here: 22
    /// unused bytes, uint32 wins, losses, headshots, int8 two rates, float two more.
    /// </summary>
    static void WriteClanCard(Packet packet, Career career)
    {
        var rates = RatesOf(career);
        for (var block = 0; block < 2; block++)
        {
            packet.WriteZeros(22);
            packet.WriteInts(career.Wins, career.Losses, career.HeadKills);
            packet.Write(rates.Wins);
            packet.Write(rates.GoodHits);
            packet.Write(rates.KillsPerDeath);
            packet.Write(career.AssistsPerRound);
        }
    }

    static PlayerRates RatesOf(Career career) => PlayerRates.Of(
        career.Wins, career.Losses, career.Kills, career.Deaths, (uint)career.Hits, (uint)career.GoodHits,
        (uint)career.Rounds, (uint)career.RoundsSurvived);

    static void WriteStats(Packet packet, Account account)
    {
        const int unused = 0;
        var career = account.Career;
        packet.Write(account.Nick);
        packet.WriteInts(account.Rank, account.Emblem, account.Title, career.Wins, career.Losses,
            career.Kills, career.Deaths);
        packet.WriteInts(unused, unused, career.Hits, career.Rounds, unused, career.GoodHits, career.HeadKills, unused);
        packet.WriteInts(career.Assists, career.RoundsSurvived, career.Rounds, career.Missions, account.Country);
    }
}
