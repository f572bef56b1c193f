/*
 * Handles the server's messages about capsule machines, draws and coin balances. A full listing
 * replaces capsule_info_list and opens the shop; a later update changes the counts of one machine
 * in that list and hands the list to the shop again. A draw puts its prizes into lobbyuserData
 * before the shop hears of them, and balance messages overwrite the coins there. Packets are read
 * front to back, so the order and types of the reads must match the message.
 */
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Server messages about the capsule machines and their coins.
public sealed partial class Network_Lobby
{
    /// <summary>With this result of a draw the server ends the session.</summary>
    const sbyte DrawEndsSession = -8;

    /// <summary>The capsule machines by id, in the server's order.</summary>
    [NotStored] public OrderedDictionary<ushort, CAPSULE_INFO> capsule_info_list = [];

    MessageHandlers CapsulesHandlers() => new()
    {
        { KX_USE_CAPSULECOIN_ACK, GameServer_CapsuleCoin_Ack },
        { KX_CAPSULE_COINCOUNT_NOTICE, GameServer_Capsule_CoinCount_Notice },
        { KX_CAPSULESHOPTOTALITEMINFO_NOTICE, GameServer_CapsuleShop_TotalItemInfo_Notice },
        { KX_CAPSULESHOPUPDATE_ITEMINFO_NOTICE, GameSever_CapsuleShopUpdate_ItemInfo_Notice },
        { KX_BUY_COIN_ACK, GameServer_Buy_Coin_Ack },
    };

    static CapsuleShopUI? Capsules => Screen<LobbyShopUI>()?.CapsuleShop;

    void GameServer_CapsuleShop_TotalItemInfo_Notice(Packet packet)
    {
        packet.Read(out byte _);
        packet.Read(out byte count);
        capsule_info_list.Clear();
        // Stops at the announced count or at the end of the packet, whichever comes first, so a
        // short message gives fewer machines.
        for (; count > 0 && packet.IsRemainData(); count--)
        {
            var machine = ReadMachine(packet);
            capsule_info_list[machine.capsule_id] = machine;
        }

        OpenStore();
    }

    static CAPSULE_INFO ReadMachine(Packet packet)
    {
        var machine = new CAPSULE_INFO { sub_capsule_info = [] };
        packet.Read(out machine.capsule_id);
        packet.Read(out machine.capsule_type);
        packet.Read(out machine.iscash);
        packet.Read(out machine.level);
        packet.Read(out machine.capsule_total_count);
        packet.Read(out machine.current_capsule_count);
        packet.Read(out machine.use_coin_count);
        packet.Read(out machine.shake_use_coin_count);
        packet.Read(out machine.shake_count);
        packet.Read(out machine.show_number);
        packet.Read(out machine.subitem_count);
        // subitem_count keeps the announced number even if the packet ends early, so
        // sub_capsule_info can hold fewer prizes than it says.
        for (var i = 0; i < machine.subitem_count && packet.IsRemainData(); i++)
        {
            SUB_CAPSULE_INFO prize;
            packet.Read(out prize.type);
            packet.Read(out prize.rare);
            packet.Read(out prize.cid);
            packet.Read(out prize.day);
            packet.Read(out prize.count);
            machine.sub_capsule_info.Add(prize);
        }

        return machine;
    }

    /// <summary>The shop opens when its machines have arrived.</summary>
    public void OpenStore()
    {
        Screen<LobbyShopUI>()?.ReciveCapsuleShop_Info_Ack(capsule_info_list);
        // A listing that arrives while the shop or Popup_Event is visible only refreshes the data.
        // Waiting ends in either case.
        if (VisibleScreen<LobbyShopUI>() is null && VisibleScreen<Popup_Event>() is null)
            UIManager.instance.OpenExpected(eUItype.LobbyShopUI);

        UIManager.instance.StopWaiting();
        Screen<LobbyTopUI>()?.UpdateMoney();
    }

    /// <summary>Updates the contents of one machine.</summary>
    void GameSever_CapsuleShopUpdate_ItemInfo_Notice(Packet packet)
    {
        packet.Read(out byte id);
        // For an id that is not in the list, the rest of the packet stays unread and the shop is
        // refreshed with unchanged data.
        if (capsule_info_list.TryGetValue(id, out var machine))
        {
            packet.Read(out machine.current_capsule_count);
            packet.Read(out machine.shake_count);
            packet.Read(out byte count);
            var prizes = machine.sub_capsule_info;
            for (; count > 0 && packet.IsRemainData(); count--)
            {
                packet.Read(out byte _);
                packet.Read(out uint cid);
                packet.Read(out ushort remaining);
                for (var i = 0; i < prizes.Count; i++)
                {
                    // SUB_CAPSULE_INFO is a value type, so a changed copy has to replace the list
                    // entry. The search goes on after a match: with cid 7 and 12 remaining, each
                    // prize with cid 7 gets a count of 12.
                    if (prizes[i].cid == cid)
                        prizes[i] = prizes[i] with { count = remaining };
                }
            }

            // The two counts were read into the local variable, so the machine is stored under its
            // id again, which keeps its place in the order.
            capsule_info_list[id] = machine;
        }

        Capsules?.RefreshData(capsule_info_list);
    }

    /// <summary>
    /// Replaces the three balances, SP first, with totals from the server; nothing is added up
    /// here.
    /// </summary>
    void GameServer_Capsule_CoinCount_Notice(Packet packet)
    {
        packet.Read(out lobbyuserData.salary);
        packet.Read(out lobbyuserData.sp_coin);
        packet.Read(out lobbyuserData.cash_coin);
        Capsules?.UpdateCoin();
    }

    /// <summary>The result of a draw or a shake.</summary>
    void GameServer_CapsuleCoin_Ack(Packet packet)
    {
        packet.Read(out sbyte result);
        if (result < 0)
        {
            // A negative result has to end the draws here, because DelayDraw is not reached. Only
            // -8 leads back to the title; any other, such as -3, just shows a message.
            Capsules?.EndDraws();
            if (result == DrawEndsSession)
                UIManager.instance.OpenTextUI(Texts.Notice, Texts.Disconnected, TextUIType.Netwrok, BackToTitle);
            else
                ShowMessage(Texts.Notice, Texts.PrizeRefused);

            return;
        }

        packet.Read(out int addedSp);
        packet.Read(out byte count);
        var prizes = new List<CAPSULE_RESULT_INFO>();
        for (; count > 0 && packet.IsRemainData(); count--)
            prizes.Add(TakePrize(packet));

        // The prizes are already among the player's items at this point. addedSp is only passed
        // on; this method doesn't change the stored SP.
        Capsules?.DelayDraw(addedSp, prizes);
    }

    /// <summary>Reads a prize and adds it to the player's items.</summary>
    CAPSULE_RESULT_INFO TakePrize(Packet packet)
    {
        // Treated like a consumable.
        const byte otherConsumable = 3;
        var prize = new CAPSULE_RESULT_INFO { item_code = "" };
        packet.Read(out prize.itemType);
        // The type decides which fields follow: a serial number and a code for a weapon, a type
        // and an id for a consumable, then two numbers of days for both. For another type nothing
        // more is read or granted.
        if (CapsulePrize.IsWeapon(prize.itemType))
        {
            packet.Read(out int serial);
            packet.Read(out prize.item_code);
            packet.Read(out prize.totalDay);
            packet.Read(out prize.item_AddDay);
            prize.item_serial = serial;
            lobbyuserData.GrantItem(serial, prize.item_code, (ushort)prize.totalDay, value: 0, hasFullDurability: true);
        }
        else if (prize.itemType is RewardKind.Consumable or otherConsumable)
        {
            packet.Read(out prize.web_Type);
            packet.Read(out prize.web_ID);
            packet.Read(out prize.totalDay);
            packet.Read(out prize.web_AddDay);
            // A new stack of counted consumables never expires, whatever the message says. The local server always says
            // ItemRules.Permanent, with which GrantWebItem adds one to an existing stack.
            if (prize.web_Type == RewardKind.CountedConsumable && !lobbyuserData.kx_webitem.ContainsKey(prize.web_ID))
                lobbyuserData.GrantWebItem(prize.web_ID, ItemRules.Permanent);
            else if (prize.web_Type is RewardKind.CountedConsumable or RewardKind.TimedConsumable)
                lobbyuserData.GrantWebItem(prize.web_ID, prize.totalDay);
        }

        return prize;
    }

    /// <summary>
    /// The balances after coins were bought. Which kind of coins they refer to depends on the open page.
    /// </summary>
    void GameServer_Buy_Coin_Ack(Packet packet)
    {
        const int coinsAdded = 1181;
        packet.Read(out byte result);
        UIManager.instance.StopWaiting();
        if (result != Purchase.Done)
        {
            ShowMessage(Texts.Purchase, Texts.NotBought);
            return;
        }

        packet.Read(out lobbyuserData.salary);
        packet.Read(out uint first);
        packet.Read(out uint second);
        // On the event page the first number is the supply box coins and the second is ignored;
        // elsewhere they are the SP coins and the cash coins.
        if (lobbyuserData.location == MY_CURRENT_LOCATION.EVENT)
        {
            lobbyuserData.supplybox_coin = first;
            Screen<Lobby_EventPageUI>()?.RefreshUI();
        }
        else
        {
            lobbyuserData.sp_coin = first;
            lobbyuserData.cash_coin = second;
            // If the player came from the event page, it is still open below the shop. It loads its supply box again.
            VisibleScreen<Lobby_EventPageUI>()?.OnClick_PageSelect(Lobby_EventPageUI.SupplyBoxTab);
            Capsules?.UpdateCoin();
        }

        // Has to follow the reading of the new salary, from which the popup calculates the
        // remaining SP.
        VisibleScreen<Popup_BuyCoin>()?.ShowBuyGoods();
        UIManager.instance.CloseIfOpen(eUItype.Popup_Info);
        ShowMessage(Texts.Bought, coinsAdded);
        GameServer_CheckBalance_Req();
    }
}
