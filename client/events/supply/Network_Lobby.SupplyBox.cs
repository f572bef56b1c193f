/*
 * Connects the supply box messages to the event page. SupplyBoxHandlers maps message codes to
 * methods that read the packet's fields in sequence, then store key and coin counts in
 * lobbyuserData or hand prizes to EventPage, if it is not null. A notice with new counts makes the
 * client request the visible row and the full list, and the two replies fill the page. Refused
 * replies and lists without prizes end in RefuseBox.
 */
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Server messages about the supply box.
public sealed partial class Network_Lobby
{
    const int BoxEndsSession = -8, BoxRefused = -9;

    /// <summary>Larger numbers of keys or coins are treated as 0.</summary>
    const uint MaxSupplies = 30000;

    MessageHandlers SupplyBoxHandlers() => new()
    {
        { KX_SUPPLYBOX_FULLITEM_ACK, GameServer_SupplyBox_Full_Item_Ack },
        { KX_SUPPLYBOX_ITEM_ACK, GameServer_SupplyBox_Item_Ack },
        { KX_SUPPLYBOX_REFRESH_ACK, GameServer_SupplyBox_Refresh_Ack },
        { KX_SUPPLYBOX_USE_ACK, GameServer_SupplyBox_Use_Ack },
        { KX_SUUPLYBOX_UPDATEITEMCOUNT_NOTICE, GameServer_SupplyBox_UpdateItemCount_Notice },
        { KX_SUPPLY_COIN_KEY_COUNT_NOTICE, GameServer_Supply_Coin_Key_Count_Notice },
        { KX_SUUPLYBOX_REWARD_ITEM_NOTICE, GameServer_SupplyBox_Reward_Item_Notice },
    };

    void RefuseBox(int result, int text = Texts.TryAgain)
    {
        EventPage?.SupplyBoxRefused();
        UIManager.instance.StopWaiting();
        // Only -8 leads back to the title. Other values just show the text, even a 0 that came
        // with an empty list.
        if (result == BoxEndsSession)
            UIManager.instance.OpenTextUI(Texts.Notice, Texts.Disconnected, TextUIType.Netwrok, BackToTitle);
        else
            ShowMessage(Texts.Notice, text);
    }

    void GameServer_SupplyBox_Full_Item_Ack(Packet packet)
    {
        // The count is read before the rows. Within a row the initializers run from top to bottom,
        // so their order is the order of the fields in the packet.
        var prizes = packet.ReadRows(packet.NextInt(), p =>
        {
            p.Read(out ushort type);
            return new KX_SUPPLYBOX_FULL_ITEM_INFO
            {
                item_type = type,
                item_id = p.NextInt(),
                item_count = p.NextInt(),
                item_code = p.NextText(),
            };
        });
        if (prizes.Count == 0)
        {
            // This message has no result code, so an empty list counts as a plain refusal.
            RefuseBox(BoxRefused);
            return;
        }

        EventPage?.PageSetting(Lobby_EventPageUI.SupplyBoxTab);
        EventPage?.Get_SupplyBox_Full_Item_Info(prizes);
    }

    void GameServer_SupplyBox_Item_Ack(Packet packet)
    {
        packet.Read(out int result);
        // After -8 or -9 nothing more is read, and the empty list leads into the same branch as a
        // reply without prizes.
        var prizes = result is BoxEndsSession or BoxRefused
            ? []
            : packet.ReadRows(packet.NextInt(),
                p => new KX_SUPPLYBOX_ITEM_INFO { item_id = p.NextInt(), item_count = p.NextInt() });
        if (prizes.Count == 0)
        {
            RefuseBox(result);
            return;
        }

        EventPage?.PageSetting(Lobby_EventPageUI.SupplyBoxTab);
        EventPage?.Get_SupplyBox_Item_Info(prizes);
    }

    void GameServer_SupplyBox_Refresh_Ack(Packet packet)
    {
        // The packet holds the amount to subtract, not the new balance. With 3 coins and 5 to
        // subtract, the long becomes -2 and is stored as 0 instead of wrapping around.
        var remaining = (long)lobbyuserData.supplybox_coin - packet.NextInt();
        lobbyuserData.supplybox_coin = (uint)Math.Clamp(remaining, 0, uint.MaxValue);
        EventPage?.RefreshUI();
    }

    /// <summary>The prize follows in a separate message.</summary>
    void GameServer_SupplyBox_Use_Ack(Packet packet)
    {
        packet.Read(out int result);
        if (result is BoxEndsSession or BoxRefused)
        {
            RefuseBox(result, Texts.PrizeRefused);
            return;
        }

        // Here the server sends the new total of keys, which replaces the old one.
        packet.Read(out lobbyuserData.supplybox_key);
        packet.Read(out short _);
    }

    void GameServer_SupplyBox_UpdateItemCount_Notice(Packet packet)
    {
        packet.Read(out int id);
        packet.Read(out int remaining);
        EventPage?.ItemRefreshUI(id, remaining);
    }

    void GameServer_Supply_Coin_Key_Count_Notice(Packet packet)
    {
        packet.Read(out uint keys);
        packet.Read(out uint coins);
        // 30000 is kept, while 30001 becomes 0.
        lobbyuserData.supplybox_key = keys > MaxSupplies ? 0 : keys;
        lobbyuserData.supplybox_coin = coins > MaxSupplies ? 0 : coins;
        VisibleScreen<Lobby_EventPageUI>()?.GoodsRefreshUI();
        // Both requests go out even if the event page is not visible.
        Lobby_EventPageUI.SendToBox(KX_SUPPLYBOX_ITEM_REQ);
        Lobby_EventPageUI.SendToBox(KX_SUPPLYBOX_FULLITEM_REQ);
    }

    void GameServer_SupplyBox_Reward_Item_Notice(Packet packet)
    {
        // The kind comes first because it decides how the rest is read. Kinds other than these two
        // show nothing.
        var kind = ReadRewardKind(packet);
        if (kind == RewardKind.Item)
        {
            // A weapon gets full durability, even if the player already has it.
            var item = TakeItemReward(packet, isFullIfNew: true, isFullIfOwned: true);
            // This can only be read once TakeItemReward has consumed its part of the packet.
            packet.Read(out ushort added);
            EventPage?.Receive_OpenSupplyBox(item, added);
        }
        else if (kind == RewardKind.Consumable && TakeConsumableReward(packet) is var (item, amount, isCount))
        {
            EventPage?.Receive_OpenSupplyBox(item, amount, isCount);
        }
    }
}
