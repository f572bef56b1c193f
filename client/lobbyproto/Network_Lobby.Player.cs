/*
 * Stores what the server reports about the player in lobbyuserData, and the ranks, item effects
 * and buffs of room members in gameroomData.room_userdata, and then refreshes the pages that show
 * them. The lists of characters and the clan data also call MarkReceived, which a change of the
 * server waits for. Both rank messages end in SetRank, and rewards with a weapon or an outfit item
 * end in GrantItem. Names, name colours and countries of members are only passed to the page of
 * the room.
 */
namespace Ironveil.Client;

// The player's data, and the appearance of other room members.
public sealed partial class Network_Lobby
{
    void GameServer_EntireMsg_Notice(Packet packet)
    {
        packet.Read(out string notice);
        // An empty notice shows nothing and leaves the previous text in place.
        if (notice.Length == 0)
            return;

        var text = UIUtil.GetLanguageText(notice);
        // While the search for a quick match is visible, the notice appears there and not in the
        // top bar as well.
        if (VisibleScreen<Popup_QuickStartUI>() is { } search)
            search.notice.Value = text;
        else
            VisibleScreen<LobbyTopUI>()?.CreateNoticeObject(text, is_center: false);
    }

    void GameServer_CharacterDataInDB_Notice(Packet packet)
    {
        // The message has the complete list, so the old one is cleared and not merged. A count of
        // 0 leaves it empty, and the loop also ends when the data does.
        packet.Read(out short count);
        lobbyuserData.kx_character.Clear();
        for (; count > 0 && packet.IsRemainData(); count--)
            lobbyuserData.kx_character.Add(packet.ReadCharacter());

        // Needs the finished list, so it stays after the loop.
        lobbyuserData.DressCharacters();
        // While the player changes the server, this is one of the messages that must arrive before the change
        // continues. The list also arrives at other times, such as after the purchase of a character.
        if (lobbyuserData.selecting_server)
            MarkReceived(entry: 2);
    }

    /// <summary>
    /// Overwrites the clan's id, name and the player's grade. Unlike the list of characters, it is
    /// marked as received whether or not a change of the server is going on.
    /// </summary>
    void GameServer_ClanInfo_Notice(Packet packet)
    {
        packet.Read(out lobbyuserData.clan_id);
        packet.Read(out lobbyuserData.clan_name);
        packet.Read(out short grade);
        lobbyuserData.clan_in_grade = (GradeInClan)grade;
        MarkReceived(entry: 0);
    }

    /// <summary>The player has another rank.</summary>
    void GameServer_IncreaseClass_Notice(Packet packet)
    {
        // Has to be saved first, because the next line overwrites the rank. The page of the room
        // gets both values to show the change.
        var before = lobbyuserData.rank;
        packet.Read(out lobbyuserData.rank);
        packet.Read(out byte _);
        Screen<Lobby_MainUI>()?.UserInfoSetting();
        Screen<Lobby_EnterRoomUI>()?.ResultSetting_Rank(before, lobbyuserData.rank);
        // The message has no id of the member, so the player's own record is found by nickname.
        SetRank(m => m.nickname == lobbyuserData.nick, lobbyuserData.rank);
    }

    /// <summary>A room member has another rank.</summary>
    void GameServer_UserRank_Notice(Packet packet)
    {
        // Here the member is identified by slot, which is compared with pos, and not by id.
        packet.Read(out byte slot);
        packet.Read(out int rank);
        SetRank(m => m.pos == slot, rank);
    }

    /// <summary>
    /// Gives a rank to the first member that matches, and shows it. Without a match, for example
    /// outside a room, nothing happens. Records store the rank as a byte, so the int is narrowed.
    /// </summary>
    void SetRank(Func<KX_GAMEROOM_USERINFO, bool> isMember, int rank)
    {
        foreach (var (id, found) in gameroomData.room_userdata)
        {
            if (!isMember(found))
                continue;

            // The changed record is stored back while the dictionary is being enumerated. That
            // works because the method returns right after it; to update several members, loop
            // over a copy of the ids, as GameServer_ChangeOrder_Notice does.
            var member = found;
            member.rank = (byte)rank;
            gameroomData.room_userdata[id] = member;
            Screen<Lobby_EnterRoomUI>()?.UserData_Change(member);
            return;
        }
    }

    /// <summary>The effects of a member's items. They may arrive before the member's other data.</summary>
    void GameServer_WebItemList_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out ushort _);
        // A record created here is found again by GameServer_UserDBInfo_Notice, which adds the
        // equipment to it, so the effects aren't lost if they arrive first.
        var member = FindMember(id) ?? new KX_GAMEROOM_USERINFO();
        packet.ReadItemEffects(ref member);
        gameroomData.room_userdata[id] = member;
    }

    /// <summary>
    /// Unlike the item effects, buffs for a member without a record are dropped.
    /// </summary>
    void GameServer_BuffItemList_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out ushort _);
        if (FindMember(id) is not { } member)
            return;

        packet.ReadBuffs(ref member);
        gameroomData.room_userdata[id] = member;
    }

    void GameServer_PlayTime_Notice(Packet packet) => packet.Read(out gameroomData.play_time);

    void GameServer_GetSalary_Notice(Packet packet)
    {
        // The new total replaces the old one; it isn't an amount to add.
        packet.Read(out lobbyuserData.salary);
        Screen<LobbyTopUI>()?.UpdateMoney();
    }

    /// <summary>The player receives something.</summary>
    void GameServer_RewardItem_Notice(Packet packet)
    {
        const byte consumable = 0, weapon = 1, outfitItem = 2, supplyKeys = 11;
        const int cashTitle = 1146, cashAdded = 1445;

        packet.Read(out ushort _);
        packet.Read(out byte kind);
        // The kind decides which fields follow, so each case reads its own. An unknown kind reads
        // and grants nothing, but still reaches the refresh and the end of waiting below.
        switch (kind)
        {
            case consumable:
                packet.Read(out int days);
                packet.Read(out uint cid);
                lobbyuserData.GrantWebItem(cid, (ushort)days);
                break;
            case weapon:
                GrantItem(packet, isWeapon: true);
                break;
            case outfitItem:
                GrantItem(packet, isWeapon: false);
                break;
            case 3 or 4: // cash
                // The message is left out while the inventory is open. The amount isn't read from
                // this packet.
                if (!UIManager.instance.IsOpen<InventoryUI>())
                    ShowMessage(cashTitle, cashAdded);

                break;
            case supplyKeys:
                packet.Read(out int keys);
                // After survival, players return to the lobby and not to a room.
                if (VisibleScreen<Lobby_EnterRoomUI>() is { } room)
                    room.ResultSetting_SupplyKey(keys);
                else
                    UIManager.instance.Open<Popup_SupplyKeyAcquisition>()?.Init(keys);

                break;
        }

        // Runs after the switch, so the cash shop shows what was just granted.
        if (VisibleScreen<LobbyShopUI>() is { curShopType: eShopType.Money } shop)
            shop.CashShop.RefreshItems();

        // Ends the waiting for every kind. A new case should therefore leave the switch with break
        // and not return.
        UIManager.instance.StopWaiting();
    }

    /// <summary>
    /// Continues in the packet right after the kind, which the caller has read.
    /// </summary>
    void GrantItem(Packet packet, bool isWeapon)
    {
        packet.Read(out int days);
        packet.Read(out string code);
        packet.Read(out int serial);
        // Stored with the item, but not used.
        byte value = 0;
        // Only weapons have this last byte. For an outfit item it stays 0, and nothing more is
        // read.
        if (isWeapon)
            packet.Read(out value);

        lobbyuserData.GrantItem(serial, code, (ushort)days, value, hasFullDurability: isWeapon);
        // Comes after the grant, so an open inventory is rebuilt with the new item.
        UIManager.instance.GetOpen<InventoryUI>()?.InventoryRenew();
    }

    void GameServer_ExpirationofTerm_ItemCode_Notice(Packet packet)
    {
        // The rows are read as int, while the web items are identified by uint, hence the cast.
        foreach (var cid in packet.NextRows(PacketRows.NextInt))
            lobbyuserData.kx_webitem.Remove((uint)cid);
    }

    void GameServer_Platform_WithDraw_Ack(Packet packet)
    {
        packet.Read(out int result);
        Screen<Popup_Account_withdrawal>()?.Platform_WithDraw_Ack(result);
    }

    /// <summary>
    /// The arrival of the answer is enough to clear the flag; its content isn't read.
    /// </summary>
    void GameServer_Platform_Background_Check_Ack(Packet packet) => lobbyuserData.background_return_check = false;

    void GameServer_ChangeNickName_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out string nickname);
        VisibleScreen<Lobby_EnterRoomUI>()?.Change_RoomUserNick(id, nickname);
    }

    void GameServer_ChangeNicknameColor_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out string code);
        VisibleScreen<Lobby_EnterRoomUI>()?.Change_RoomUserNickColor(id, code);
    }

    /// <summary>The answer to a change of the player's country.</summary>
    void GameServer_Platform_Update_Country_Code_Ack(Packet packet)
    {
        const int refused = 0, accepted = 1;
        const int countryTitle = 3310, notChangedText = 3311;
        // Only 0 and 1 have an effect. 0 shows that the country wasn't changed, 1 goes on below,
        // and any other value, such as 2, ends here without a message.
        packet.Read(out int result);
        if (result == refused)
            ShowMessage(countryTitle, notChangedText);

        if (result != accepted)
            return;

        // The profile shows the country.
        lobbyuserData.nCode = Popup_Country_Change.saveNcode;
        // Requests the player's own profile again, by nickname, so that it is shown with the
        // country stored above. The waiting that starts here lasts until something else ends it.
        Send(GameServer_Client_ProtocolList_Social.KX_USER_PROFILE_REQ, p => p.Write(lobbyuserData.nick));
        UIManager.instance.Wait();
    }

    void GameServer_Platform_Updata_Country_Code_Notice(Packet packet)
    {
        packet.Read(out ushort id);
        packet.Read(out int country);
        Screen<Lobby_EnterRoomUI>()?.Change_Country(id, country);
    }

    void GameServer_KX_Platform_Start_Position_notice(Packet packet)
    {
        // TryAdd keeps the first position of each id. If 7 is stored with position 2 and arrives
        // again with 5, it stays at 2. Nothing is removed here, so positions from an earlier
        // message remain.
        packet.Read(out byte count);
        foreach (var (id, position) in packet.ReadMembers(count))
            gameroomData.Survivor_User_Position.TryAdd(id, position);
    }

    [Unused]
    public static bool UseableWebItem(uint cid) => Network_Title.UseableWebItem(cid);

    [Unused]
    public void SetWareAndEquip() => lobbyuserData.SetWareAndEquip();
}
