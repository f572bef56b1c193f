using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Daily missions. The client knows their goals too; the rewards are in content/Server/Missions.csv.</summary>
public sealed class MissionArea
{
    const int Done = 1, Unknown = -1, NotReached = -4, AlreadyClaimed = -5;

    readonly LocalServer server;
    readonly OrderedDictionary<int, int> rewards =
        new(Table.Read("Server/Missions").Select(row => KeyValuePair.Create(row.Int("TYPE"), row.Int("ITEMID"))));

    public MissionArea(LobbyServer lobby)
    {
        server = lobby.Server;
        lobby.On(KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_REQ, SendMissions);
        lobby.On(KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_REQ, SendRecord);
        lobby.On(KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_REQ, SendRewards);
        lobby.On(KX_PLATFORM_INGAMEMISSION_REWARD_REQ, Claim);
    }

    /// <summary>A match counts for the day on which it ends.</summary>
    public static void Count(Player player, MatchResult result)
    {
        var day = player.Account.Events.DayOf(result.Match.Loop.Today);
        day.Matches++;
        day.Seconds += (int)(result.Match.Loop.Time - result.Fighter.EnteredAt);
        day.Kills += result.Fighter.Kills;
        day.Headshots += result.Fighter.HeadKills;
    }

    DayRecord DayOf(Player player) => player.Account.Events.DayOf(server.Loop.Today);

    /// <summary>Answer: uint16 count, and for each mission int32 type, text "Y" if its reward was claimed.</summary>
    void SendMissions(Player player, Packet packet) =>
        player.Send(KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_NOTICE, p =>
    {
        p.Write((ushort)rewards.Count);
        foreach (var type in rewards.Keys)
        {
            p.Write(type);
            p.Write(DayOf(player).Missions.Contains(type) ? "Y" : "N");
        }
    });

    /// <summary>Answer: int32 matches, minutes, kills, headshots.</summary>
    void SendRecord(Player player, Packet packet)
    {
        var day = DayOf(player);
        player.Send(KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_NOTICE,
            p => p.WriteInts(day.Matches, day.Seconds / 60, day.Kills, day.Headshots));
    }

    /// <summary>Answer: uint16 count, and for each mission int32 type, int32 item.</summary>
    void SendRewards(Player player, Packet packet) => player.Send(KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_NOTICE, p =>
    {
        p.Write((ushort)rewards.Count);
        foreach (var (type, item) in rewards)
            p.WriteInts(type, item);
    });

    /// <summary>
    /// Request: int32 type. Answer: int32 result. If the player has no space for the reward, it is sent by mail.
    /// </summary>
    void Claim(Player player, Packet packet)
    {
        packet.Read(out int type);
        var day = DayOf(player);
        var result = Check(type, day);
        player.Send(KX_PLATFORM_INGAMEMISSION_REWARD_ACK, p => p.Write(result));
        if (result != Done)
            return;

        day.Missions.Add(type);
        var item = rewards[type];
        if (!server.Transactions.Give(player.Account, server.Gifts[item]).IsDone)
            server.Post.Send(player.Account, MailTitle.Event, item);
    }

    int Check(int type, DayRecord day)
    {
        if (!rewards.ContainsKey(type))
            return Unknown;

        if (day.Missions.Contains(type))
            return AlreadyClaimed;

        var progress = DailyMissions.ProgressOf(type, day.Seconds / 60, day.Headshots, day.Kills);
        return progress < DailyMissions.Goals[type - 1] ? NotReached : Done;
    }
}
