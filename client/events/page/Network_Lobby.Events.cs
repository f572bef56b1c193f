/*
 * Turns server messages about attendance, daily missions and coupons into changes of the player's
 * inventory and of the event page. EventsHandlers ties each message to a handler, which reads the
 * packet's fields in the order they were sent, so reads can't be swapped or dropped. Reward
 * notices write to lobbyuserData through the Take and Count helpers, while acknowledgements mostly
 * update the page and end the waiting state. Missions load in a chain: the list arrives, the page
 * asks for today's record, and the record's handler asks for the reward items.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;

namespace Ironveil.Client;

// Server messages about attendance, missions and coupons.
public sealed partial class Network_Lobby
{
    /// <summary>
    /// Handlers call this with ?., so without a page its update is skipped while the packet's other
    /// effects, such as granting an item, still happen.
    /// </summary>
    static Lobby_EventPageUI? EventPage => Screen<Lobby_EventPageUI>();

    MessageHandlers EventsHandlers() => new()
    {
        { KX_ATTENDANCE_INFO_ACK, GameServer_Attendance_Info_Ack },
        { KX_ATTENDANCE_CHECK_ACK, GameServer_Attendance_Check_Ack },
        { KX_ATTENDANCE_REWARD_ITEM_NOTICE, GameServer_Attendance_Reward_Item_Notice },
        { KX_DAILYMISSION_REWARD_ITEM_NOTICE, GameServer_DailyMission_Reward_Item_Notice },
        { KX_DAILYMISSION_REWARD_ACK, GameServer_DailyMission_Reward_Ack },
        { KX_PLATFORM_CHECK_INGAMEMISSION_REWARD_INFO_NOTICE, GameServer_Platform_IngameMission_Reward_info_notice },
        { KX_PLATFORM_CHECK_INGAMEMISSION_RECORD_INFO_NOTICE, GameServer_Platform_IngameMission_Record_info_notice },
        { KX_PLATFORM_INGAMEMISSION_REWARD_ACK, GameServer_Platform_IngameMission_Reward_ack },
        { KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_NOTICE, GameServer_Platform_IngameMission_RewardItem_Info_Notuice },
        { KX_PLATFORM_COUPON_USE_ACK, GameServer_Platform_Coupon_use_Ack },
        OffersHandlers(),
    };

    /// <summary>
    /// The attendance calendar. The first one after entering a lobby only decides whether to remind the player of
    /// today's reward.
    /// </summary>
    void GameServer_Attendance_Info_Ack(Packet packet)
    {
        packet.Read(out int attended);
        packet.Read(out bool isDoneToday);
        packet.Read(out int count);
        packet.Read(out uint rewardCount);
        // Keeps the server's order, which the page relies on: it stops at the first item_id of 0
        // and looks up a claimed day N at list position N - 1. If a day is sent twice, TryAdd
        // keeps the first.
        var days = new OrderedDictionary<int, KX_ATTENDANCE_INFO>();
        foreach (var day in packet.ReadRows(count, ReadAttendanceDay))
            days.TryAdd(day.reward_day, day);

        var lobby = Screen<Lobby_MainUI>();
        // Hides or shows the dot that reminds the player.
        if (isDoneToday)
            lobby?.ToDayAttendanceMessage();
        else
            VisibleScreen<LobbyTopUI>()?.attendanceNoticeObj.OrNull()?.SetActive(true);

        if (lobby is { attendanceStartCheck: true })
        {
            // Cleared here so that the next calendar takes the other branch and opens the page.
            lobby.attendanceStartCheck = false;
        }
        else
        {
            // The page is filled before it opens, because opening scrolls by the number of days
            // left. With 28 rewards and 10 claimed, 18 are left, which is more than 16, so the
            // calendar starts at the top.
            EventPage?.Get_Attendance_Info(days, attended, isDoneToday, rewardCount);
            UIManager.instance.OpenExpected(eUItype.Lobby_EventPageUI);
        }

        UIManager.instance.StopWaitingForData();
    }

    /// <summary>
    /// Initializers run in the written order, so these three lines must stay in the packet's order.
    /// </summary>
    static KX_ATTENDANCE_INFO ReadAttendanceDay(Packet packet) => new()
    {
        reward_day = packet.NextInt(),
        item_type = packet.NextInt(),
        item_id = packet.NextInt(),
    };

    void GameServer_Attendance_Check_Ack(Packet packet)
    {
        // Zero means success, and only then is the number of claimed days read. The waiting ends
        // here on failure, but in the page's Get_Item on success.
        if (packet.NextInt() != 0)
        {
            UIManager.instance.StopWaiting();
            ShowMessage(Texts.Notice, Texts.TryAgain);
            return;
        }

        packet.Read(out int attended);
        Screen<LobbyTopUI>()?.attendanceNoticeObj.OrNull()?.SetActive(false);
        EventPage?.Get_Item(attended);
    }

    /// <summary>Skips six unused bytes and reads the kind.</summary>
    static byte ReadRewardKind(Packet packet)
    {
        packet.Read(out int _);
        packet.Read(out ushort _);
        packet.Read(out byte kind);
        return kind;
    }

    void GameServer_Attendance_Reward_Item_Notice(Packet packet)
    {
        var kind = ReadRewardKind(packet);
        if (kind == RewardKind.Item)
        {
            var item = TakeItemReward(packet, isFullIfNew: true, isFullIfOwned: false);
            packet.Read(out uint added);
            EventPage?.Get_Item(item.itemcode, added);
        }
        else if (kind == RewardKind.Consumable)
        {
            // This layout has days for both kinds, unlike the one in TakeConsumableReward, so that
            // helper can't read it. The days go into the inventory, while the added days are only
            // for the popup.
            packet.Read(out byte consumableKind);
            packet.Read(out uint cid);
            packet.Read(out uint days);
            packet.Read(out uint added);
            if (consumableKind == RewardKind.TimedConsumable)
                lobbyuserData.GrantWebItem(cid, days);
            else if (consumableKind == RewardKind.CountedConsumable)
                CountWebItem(cid, days);

            EventPage?.Get_WebItem(cid, added);
        }
    }

    void GameServer_DailyMission_Reward_Item_Notice(Packet packet)
    {
        var kind = ReadRewardKind(packet);
        if (kind == RewardKind.Item)
        {
            // The result isn't needed, since the popup for a mission comes from MissionClaimed.
            TakeItemReward(packet, isFullIfNew: false, isFullIfOwned: false);
            packet.Read(out ushort _);
        }
        else if (kind == RewardKind.Consumable)
        {
            TakeConsumableReward(packet);
        }
    }

    /// <summary>int32 serial, text code, uint32 days in all.</summary>
    /// <param name="isFullIfNew">Whether a new weapon gets full durability.</param>
    /// <param name="isFullIfOwned">Whether a weapon that the player already has gets it.</param>
    KX_ITEM TakeItemReward(Packet packet, bool isFullIfNew, bool isFullIfOwned)
    {
        packet.Read(out int serial);
        packet.Read(out string code);
        packet.Read(out uint days);
        // Looked up before the grant, because afterwards the serial is in the inventory either way
        // and a new weapon would count as owned.
        var isOwned = lobbyuserData.kx_item.ContainsKey(serial);
        lobbyuserData.GrantItem(serial, code, (ushort)days, 0, isOwned ? isFullIfOwned : isFullIfNew);
        return lobbyuserData.kx_item[serial];
    }

    /// <summary>
    /// uint8 kind, uint32 CID, for a timed item uint32 total days, and uint32 amount, which is only displayed.
    /// </summary>
    (KX_WEBITEM_DATA Item, uint Amount, bool IsCount)? TakeConsumableReward(Packet packet)
    {
        // An unknown kind returns null with the rest of the packet unread, so a caller can't read
        // on after it. A counted item has no days field: after the kind come 8 bytes, against 12
        // for a timed one.
        packet.Read(out byte consumableKind);
        if (consumableKind is not (RewardKind.TimedConsumable or RewardKind.CountedConsumable))
            return null;

        packet.Read(out uint cid);
        if (consumableKind == RewardKind.TimedConsumable)
            lobbyuserData.GrantWebItem(cid, (uint)packet.NextInt());
        else
            CountWebItem(cid, ItemRules.Permanent);

        packet.Read(out uint amount);
        return (lobbyuserData.kx_webitem[cid], amount, consumableKind == RewardKind.CountedConsumable);
    }

    /// <summary>Adds one to a stack, which keeps its remaining time. A new stack gets the given days.</summary>
    void CountWebItem(uint cid, uint days)
    {
        // The old entry is fetched first because the grant sets a new time. If item_timeleft was 5
        // and days is 30, the stack ends with 5 again; for an unknown CID the granted time stays.
        var isKnown = lobbyuserData.kx_webitem.TryGetValue(cid, out var before);
        lobbyuserData.GrantWebItem(cid, days);
        if (isKnown)
            lobbyuserData.kx_webitem[cid] = lobbyuserData.kx_webitem[cid] with { item_timeleft = before.item_timeleft };
    }

    void GameServer_DailyMission_Reward_Ack(Packet packet)
    {
        // The page shows a text only for -2, but ends the waiting for every result.
        packet.Read(out int result);
        EventPage?.DailyMission_Reward_Ack(result);
    }

    void GameServer_Platform_IngameMission_Reward_info_notice(Packet packet)
    {
        // Split into two arrays that share an index: the page pairs each type with the claimed
        // mark at the same position.
        var missions = packet.NextRows(p => (Type: p.NextInt(), Taken: p.NextText()));
        EventPage?.DailyMissionInfo([.. missions.Select(m => m.Type)], [.. missions.Select(m => m.Taken)]);
    }

    void GameServer_Platform_IngameMission_Record_info_notice(Packet packet)
    {
        var plays = packet.NextInt();
        var time = packet.NextInt();
        var kills = packet.NextInt();
        var headshots = packet.NextInt();
        EventPage?.DailymissionRecordInfo(plays, time, kills, headshots);
        // Requested only now because the page matches rewards to rows by mission type, and the
        // rows get their type from the record above.
        SendEmpty(KX_PLATFORM_INGAMEMISSION_REWARDITEM_INFO_REQ);
    }

    void GameServer_Platform_IngameMission_RewardItem_Info_Notuice(Packet packet)
    {
        var missions = packet.NextRows(p => (Type: p.NextInt(), Reward: p.NextInt()));
        EventPage?.DailyMissionRewardItemInfo([.. missions.Select(m => m.Type)], [.. missions.Select(m => m.Reward)]);
    }

    void GameServer_Platform_IngameMission_Reward_ack(Packet packet)
    {
        const int accepted = 1;
        packet.Read(out int result);
        // 1 or a negative number. All others have no meaning.
        if (result is 0 or > accepted)
            return;

        // Comes before the split, so refusals without a text of their own also end the waiting.
        UIManager.instance.StopWaiting();
        if (result == accepted)
        {
            // The answer doesn't name the mission; the page uses the row and reward that it
            // remembered in ClaimMission.
            EventPage?.MissionClaimed();
            return;
        }

        const int lowestRefusal = -6;
        const int missionTitle = 3050, alreadyClaimed = 3052, notComplete = 3053, notClaimed = 3054;
        if (result < lowestRefusal)
            return;

        // Only -6 to -1 get here, so the default covers -1, -2, -3 and -6.
        var text = result switch
        {
            -4 => notComplete,
            -5 => alreadyClaimed,
            _ => notClaimed,
        };
        ShowMessage(missionTitle, text);
        // A new day may have begun, while the page still shows yesterday's progress.
        if (text == notComplete)
            EventPage?.RequestMissions();
    }

    void GameServer_Platform_Coupon_use_Ack(Packet packet)
    {
        const int couponTitle = 1778, giftInMail = 3020, invalidCode = 3021, alreadyUsed = 3022, expired = 3023;
        const int tooManyOfKind = 3024, checkCode = 1773;
        // An unlisted answer such as 0 gives null: the waiting still ends, but no message appears.
        int? answer = packet.NextInt() switch
        {
            1 => giftInMail,
            -1 => invalidCode,
            -2 => alreadyUsed,
            -3 => expired,
            -4 => tooManyOfKind,
            -99 => checkCode,
            _ => null,
        };
        UIManager.instance.StopWaiting();
        if (answer is { } text)
            ShowMessage(couponTitle, text);
    }
}
