/*
 * Reads the server's answers about discounted items and the exchange event and passes them to
 * Popup_Event and Popup_ExchangeEvent. Discount entries are merged by group before the popup gets
 * them. The list of days opens the exchange popup, whose first filling requests the coins. Answers
 * to claims and purchases also clear the flags that mark a waiting request.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

// Server messages about the discount event and the exchange event.
public sealed partial class Network_Lobby
{
    static Popup_ExchangeEvent? Exchange => Screen<Popup_ExchangeEvent>();

    MessageHandlers OffersHandlers() => new()
    {
        { KX_PLATFORM_DISCOUNT_ITEM_LIST_ACK, GameServer_Platform_EventItem_List_Ack },
        { KX_PLATFORM_EVENT_ATTENDENCE_INFO_ACK, GameServer_Platform_Event_Attendence_Info_Ack },
        { KX_PLATFORM_EVENT_ATTENDENCE_REWARD_ACK, GameServer_Platform_Event_Attendence_Reward_Ack },
        { KX_PLATFORM_EVENT_COIN_INFO_ACK, GameServer_Platform_Event_Coin_Info_Ack },
        { KX_PLATFORM_EVENT_COIN_REWARD_ACK, GameServer_Platform_Event_Coin_Reward_Ack },
        { KX_PLATFORM_EVENT_BUY_ITEM_ACK, GameServer_Platform_Event_Buy_Event_Item_Ack },
        { KX_PLATFORM_EVENT_BUYITEM_CHECK_ACK, GameServer_Platform_Event_Buy_EventItem_Check_Ack },
    };

    /// <summary>Merges the entries of each group into one item with several options.</summary>
    void GameServer_Platform_EventItem_List_Ack(Packet packet)
    {
        eventItemList = packet.NextRows(p => new Event_Item
        {
            cid = p.NextInt(),
            discount = p.NextInt(),
            prices = [p.NextInt()],
            group = p.NextInt(),
            state = [p.NextInt()],
        });
        if (Screen<Popup_Event>() is not { } popup)
            return;

        // Groups keep the order of their first entry: groups 1, 1, 2, 3 become three items, the
        // first with two options. SetData closes the popup if their number differs from its cards.
        popup.itemIdList = [.. eventItemList.GroupBy(entry => entry.group).Select(Merge)];
        // A hidden popup is filled in advance, unless the player chose not to see it again today. Despite its name,
        // CheckOpen only returns that choice. Nothing is opened here.
        if (popup.Owner.IsShown || popup.CheckOpen())
            popup.SetData();
    }

    /// <summary>
    /// Prices and states are joined in the same order, so an index means the same option in both:
    /// [900] and [1500] become [900, 1500]. Everything else comes from the first entry.
    /// </summary>
    static Event_Item Merge(IEnumerable<Event_Item> options) => options.First() with
    {
        prices = [.. options.Select(option => option.prices[0])],
        state = [.. options.Select(option => option.state[0])],
    };

    void GameServer_Platform_Event_Attendence_Info_Ack(Packet packet)
    {
        var days = packet.NextRows(p => new KX_EVENTATTENDANCE_INFO
        {
            attend_count = p.NextInt(),
            last_date = p.NextText(),
            attend_id = p.NextInt(),
            item_id = p.NextInt(),
            item_name = p.NextText(),
            item_count = p.NextInt(),
        });
        Exchange?.AttendanceInit(days);
        UIManager.instance.Open<Popup_ExchangeEvent>();
    }

    void GameServer_Platform_Event_Attendence_Reward_Ack(Packet packet)
    {
        packet.Read(out int result);
        packet.Read(out int item);
        packet.SkipNumbers(2);
        if (result == 1)
            Exchange?.Event_Attendence_Reward_ACK(item);

        // Cleared whatever the result, since a refused claim has been answered too.
        Exchange?.attendanceDoubleClickCheck = false;
    }

    void GameServer_Platform_Event_Coin_Info_Ack(Packet packet)
    {
        packet.Read(out int coins);
        Exchange?.Exchange_Object_Info_ACK(coins);
    }

    void GameServer_Platform_Event_Coin_Reward_Ack(Packet packet)
    {
        packet.Read(out int won);
        // The rest of the packet is the new total, laid out like the coin info, so the won coins
        // must be read first.
        GameServer_Platform_Event_Coin_Info_Ack(packet);
        UIManager.instance.Open<Popup_EventItemGet>()?.Init(won);
    }

    /// <summary>
    /// A purchase was refused. After a successful one, the server sends the list of bought items instead.
    /// </summary>
    void GameServer_Platform_Event_Buy_Event_Item_Ack(Packet packet)
    {
        const sbyte alreadyOwned = 15;
        const int alreadyOwnedText = 3351;
        packet.Read(out sbyte result);
        ShowMessage(Texts.Error, result == alreadyOwned ? alreadyOwnedText : Texts.NotBought);
        // Without this, OnClick_BuySocksItem would ignore further clicks after a refusal.
        Exchange?.buyItemDoubleClickCheck = false;
    }

    void GameServer_Platform_Event_Buy_EventItem_Check_Ack(Packet packet)
    {
        var bought = packet.NextRows(PacketRows.NextInt);
        // This must be the full list, as items missing from it lose their bought mark. It also
        // ends the wait of a successful purchase.
        Exchange?.ExchageComplete(bought);
    }
}
