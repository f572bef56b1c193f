/*
 * Fills the ranking window in two round trips and reports the outcome of an inquiry. Choosing a
 * tab requests the player's own place; its answer is stored and triggers the request for the list,
 * whose answer draws both. The two ranking handlers share one row reader and change nothing if
 * there is no window or it shows another tab.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

// Server messages about rankings and inquiries.
public sealed partial class Network_Lobby
{
    MessageHandlers RankingsHandlers() => new()
    {
        { KX_PLATFORM_RANKING_LIST_ACK, GameServer_Platform_RankingList_Ack },
        { KX_PLATFORM_MY_RANKING_LIST_ACK, GameServer_Platform_MyRanking_Ack },
        { KX_PLATFORM_INQUIRY_ACK, KX_PLATFORM_CUSTOM_INQUIRE_REWARD_ACK },
    };

    void GameServer_Platform_RankingList_Ack(Packet packet)
    {
        if (Screen<RankingUI>() is not { } window || ReadRanking(packet, window.Kind) is not { } rows)
            return;

        window.rankingList = rows;
        window.InitTab();
    }

    void GameServer_Platform_MyRanking_Ack(Packet packet)
    {
        if (Screen<RankingUI>() is not { } window || ReadRanking(packet, window.Kind) is not { } rows)
            return;

        // The list is empty if the player has no place in this ranking.
        window.myRanking =
            rows.LastOrDefault(new RankingData { nickName = lobbyuserData.nick, clanName = lobbyuserData.clan_name });
        window.SendRankingList();
    }

    /// <summary>Returns null for a late answer to a tab that the player has left.</summary>
    static List<RankingData>? ReadRanking(Packet packet, RankingKind wanted)
    {
        packet.Read(out ushort count);
        packet.Read(out int kind);
        // Rows are parsed by the packet's kind, not the open tab's, because the kind decides which
        // fields a row has.
        var rows = packet.ReadRows(count, p => ReadRankingRow(p, (RankingKind)kind));
        // With the second tab open, wanted is 2, so an answer of kind 1 gives null and its rows
        // are dropped.
        return kind == (int)wanted ? rows : null;
    }

    static RankingData ReadRankingRow(Packet packet, RankingKind kind)
    {
        var row = new RankingData();
        packet.Read(out row.ranking);
        packet.Read(out row.rank);
        packet.Read(out row.nickName);
        switch (kind)
        {
            case RankingKind.Points:
                packet.Read(out row.point);
                packet.Read(out row.kda);
                break;
            case RankingKind.Wins:
                packet.Read(out row.win);
                packet.Read(out row.lose);
                packet.Read(out row.winRate);
                break;
            case RankingKind.Kills:
                packet.Read(out row.kda);
                packet.Read(out row.headshot);
                // This value must still be read, or clanName and the fields after it would be
                // taken from the wrong position.
                packet.Read(out float _); // unused
                break;
            case RankingKind.Survival:
                packet.Read(out row.survivor_point);
                break;
        }

        packet.Read(out row.clanName);
        // In a kills row the assists follow the clan name, so the switch above can't read them.
        if (kind == RankingKind.Kills)
            packet.Read(out row.assist);

        packet.Read(out row.country);
        return row;
    }

    void KX_PLATFORM_CUSTOM_INQUIRE_REWARD_ACK(Packet packet)
    {
        const int thanks = 2708, notSent = 2709;
        packet.Read(out int result);
        // Any result other than 1 is reported as not sent.
        ShowMessage(Popup_Inquire.TitleText, result == 1 ? thanks : notSent);
    }
}
