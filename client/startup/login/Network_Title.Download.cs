/*
 * Collects the player's data that GameServer_SendUserData_Ack requests, and decides when the login
 * can go on. Each handler reads its message into the shared lobbyuserData and then calls
 * MarkReceived, which sets the flags and tests them at once, so a handler must store its values
 * before that call. Players with a name go on to the balance request, players without one to the
 * request for a random nickname. A message whose list is refused returns unmarked, which holds the
 * login back. ConnectLoginServer resets the flags before it connects.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

// The thirteen messages with the player's data, which arrive in any order.
public sealed partial class Network_Title
{
    const int MAX_NICKNAME_LENGTH = 16;
    const int MAX_NICKFLAG_LENGTH = 4;

    /// <summary>
    /// What has arrived. A player with a name enters the lobby when every entry is true. Each message sets its own
    /// one or two entries; their numbers have no other meaning.
    /// </summary>
    public readonly bool[] connect_check = new bool[14];

    /// <summary>The same for a player without a name, who doesn't have to wait for all messages.</summary>
    public readonly bool[] new_user_check = new bool[11];

    /// <summary>
    /// True from the request for the data in GameServer_SendUserData_Ack until one of the two
    /// Permit methods lets the player through or ForgetDownload resets it.
    /// </summary>
    bool isDownloading;

    /// <summary>
    /// Without this reset, flags from an earlier attempt would count for the next login, which
    /// could then go on before its own data has arrived. Only the progress is reset here;
    /// lobbyuserData keeps its values.
    /// </summary>
    void ForgetDownload()
    {
        isDownloading = false;
        Array.Clear(connect_check);
        Array.Clear(new_user_check);
    }

    /// <summary>Called after reading a message. Continues the login if it was the last one.</summary>
    /// <param name="entries">The message's entries in <see cref="connect_check"/>.</param>
    /// <param name="newUserEntries">
    /// Its entries in <see cref="new_user_check"/>; none if a player without a name doesn't need the message.
    /// </param>
    void MarkReceived(ReadOnlySpan<int> entries, ReadOnlySpan<int> newUserEntries)
    {
        foreach (var entry in entries)
            connect_check[entry] = true;

        foreach (var entry in newUserEntries)
            new_user_check[entry] = true;

        // Messages that a player without a name doesn't need skip this check. Otherwise a
        // Facebook, emblem or title message that arrives after the eleven entries are complete
        // would send the nickname request again.
        if (newUserEntries.Length > 0)
            Permit_Enter_Lobby_NewUser();

        Permit_Enter_Lobby();
    }

    /// <summary>Returns false for placeholders, such as "$0", which stand for a player without a name.</summary>
    public static bool HasNick(string nick) =>
        nick.Length > 0 && nick != Settings.Get("GuestAccount") && !nick.Contains('$');

    /// <summary>
    /// The name can be tested here because entry 3 is set only by the message that carries it. The
    /// answer to the final request opens the popup for creating a nickname.
    /// </summary>
    void Permit_Enter_Lobby_NewUser()
    {
        if (new_user_check.Contains(false) || HasNick(lobbyuserData.nick))
            return;

        isDownloading = false;
        SetWareAndEquip();
        UIManager.instance.GetUI<LoginUI>(false)?.OnClose();
        UIManager.instance.StopWaiting();
        GameNet.TCP!.SendEmpty(KX_PLATFORM_RANDOM_NICKNAME_REQ);
    }

    /// <summary>
    /// Needs the emblem and title messages too (entries 7 and 8), because Save_MainEmblem_Notice
    /// sends their current ids back to the server. The answer to the balance request then leads
    /// through the messenger login and the channel list to the lobby.
    /// </summary>
    void Permit_Enter_Lobby()
    {
        if (connect_check.Contains(false) || !HasNick(lobbyuserData.nick))
            return;

        isDownloading = false;
        SetWareAndEquip();
        Save_MainEmblem_Notice();
        GameServer_CheckBalance_Req();
    }

    public void SetWareAndEquip() => lobbyuserData.SetWareAndEquip();

    /// <summary>
    /// The reads follow the layout of the message, so moving one would shift the values after it.
    /// The nickname decides which Permit method can pass. Both coin values also come with
    /// GameServer_Recycle_Coin_notice, and whichever message arrives later wins.
    /// </summary>
    void GameServer_UserdatainDB_Notice(Packet packet)
    {
        var user = lobbyuserData;
        user.nick = packet.ReadText(MAX_NICKNAME_LENGTH);
        packet.Read(out user.rank);
        packet.Read(out user.duration);
        packet.Read(out user.fg_usn);
        user.nick_flag = packet.ReadText(MAX_NICKFLAG_LENGTH);
        packet.Read(out user.cash);
        packet.Read(out user.salary);
        packet.Read(out user.s_point);
        packet.Read(out user.user_type);
        packet.Read(out user.clan_coin);
        packet.Read(out user.core_coin);
        packet.Read(out user.normal_coin);
        packet.Read(out int stage);
        packet.Read(out user.nCode);
        Tutorial.Instance.tutorial_Type = (Tutorial_Type)stage;
        MarkReceived(entries: [0, 1], newUserEntries: [3]);
    }

    /// <summary>
    /// If ReadAll returns false, entries 12 and 4 stay false, and neither kind of player can go on.
    /// </summary>
    void GameServer_CharacterDataInDB_Notice(Packet packet)
    {
        packet.Read(out short count);
        if (packet.ReadAll(count, LoginRecordFields.MinCharacterSize, LoginRecordFields.ReadCharacter,
            lobbyuserData.kx_character))
            MarkReceived(entries: [12], newUserEntries: [4]);
    }

    void GameServer_WareDatainDB_Notice(Packet packet)
    {
        packet.Read(out short count);
        if (packet.ReadAll(count, LoginRecordFields.MinWareSize, LoginRecordFields.ReadWare, lobbyuserData.kx_ware))
            MarkReceived(entries: [3], newUserEntries: [9]);
    }

    void GameServer_ItemDataInDB_Notice(Packet packet)
    {
        packet.Read(out ushort count);
        packet.Read(out byte _);
        if (!packet.CanHold(count, LoginRecordFields.MinItemSize))
            return;

        // Cleared only after the size check, so a refused message leaves the previous items in
        // place. The dictionary and its keys have to be emptied together to stay in step.
        lobbyuserData.kx_item.Clear();
        lobbyuserData.kx_itemKey.Clear();
        for (var i = 0; i < count; i++)
        {
            var item = packet.ReadItem();
            // Has to run before the assignment below, which would make every key look known. Rows
            // with iasn 7, 9, 7 add the keys 7 and 9 once each, and the later row for 7 replaces
            // the earlier one.
            if (!lobbyuserData.kx_item.ContainsKey(item.iasn))
                lobbyuserData.kx_itemKey.Add(item.iasn);

            lobbyuserData.kx_item[item.iasn] = item;
        }

        MarkReceived(entries: [11], newUserEntries: [10]);
    }

    void GameServer_ClanInfo_Notice(Packet packet)
    {
        packet.Read(out lobbyuserData.clan_id);
        packet.Read(out lobbyuserData.clan_name);
        packet.Read(out short grade);
        lobbyuserData.clan_in_grade = (GradeInClan)grade;
        MarkReceived(entries: [2], newUserEntries: [2]);
    }

    void GameServer_CheckPcbangIP_Notice(Packet packet)
    {
        packet.Read(out byte type);
        lobbyuserData.pcbang_type = (PCBangType)type;
        MarkReceived(entries: [5], newUserEntries: [6]);
    }

    void GameServer_WebItemWareData_Ack(Packet packet)
    {
        packet.Read(out lobbyuserData.spray_item);
        packet.Read(out lobbyuserData.db_id_of_applychangeitem);
        MarkReceived(entries: [10], newUserEntries: [8]);
    }

    /// <summary>
    /// Sets two entries for a player without a name, so ten messages fill the eleven entries of
    /// new_user_check.
    /// </summary>
    void GameServer_Recycle_Coin_notice(Packet packet)
    {
        packet.Read(out lobbyuserData.core_coin);
        packet.Read(out lobbyuserData.normal_coin);
        MarkReceived(entries: [13], newUserEntries: [0, 1]);
    }

    void GameServer_ClientItem_Notice(Packet packet)
    {
        packet.Read(out short count);
        if (!packet.CanHold(count, LoginRecordFields.MinWebItemSize))
            return;

        for (var i = 0; i < count; i++)
        {
            packet.Read(out uint code);
            packet.Read(out uint timeleft);
            packet.Read(out byte number);
            // Tested only after the whole row has been read. Skipping earlier would leave the
            // reader inside the row and spoil the following rows and the four values after the
            // loop.
            if (!UseableWebItem(code))
                continue;

            // A code without a record starts from the default with a count of zero. Rows with 3
            // and 5 of it give 8, while the time left is that of the last row. The changed record
            // is then stored under its code.
            var item = lobbyuserData.kx_webitem.GetValueOrDefault(code);
            item.item_code = code;
            item.item_timeleft = timeleft;
            // Several rows of one consumable are added up.
            item.item_count += number;
            lobbyuserData.kx_webitem[code] = item;
        }

        packet.Read(out lobbyuserData.knife_doubleup);
        packet.Read(out lobbyuserData.recoilbox_bronze_count);
        packet.Read(out lobbyuserData.recoilbox_silver_count);
        packet.Read(out lobbyuserData.recoilbox_gold_count);
        MarkReceived(entries: [9], newUserEntries: [7]);
    }

    /// <summary>Returns false for items that the game no longer supports.</summary>
    public static bool UseableWebItem(uint itemcode) => itemcode is not (1061 or 1104 or 1703 or 1704 or 1705);

    void GameServer_VipServerTicket(Packet packet)
    {
        packet.Read(out lobbyuserData.vipticket);
        MarkReceived(entries: [4], newUserEntries: [5]);
    }

    void GameServer_FacebookInfo_Notice(Packet packet)
    {
        packet.Read(out lobbyuserData.fb_email);
        packet.Read(out lobbyuserData.fb_id);
        packet.Read(out lobbyuserData.fb_access_token);
        packet.Read(out lobbyuserData.fb_auto_login);
        MarkReceived(entries: [6], newUserEntries: []);
    }

    void GameServer_Emblem_completeList_Notice(Packet packet)
    {
        packet.Read(out int current);
        packet.Read(out int count);
        if (!packet.ReadAll(count, LoginRecordFields.MinEmblemSize, LoginRecordFields.ReadEmblem,
            lobbyuserData.kx_emblem))
            return;

        // With an empty list, the id sent as current is dropped: current 12 with count 0 gives 0.
        // Save_MainEmblem_Notice later sends this value.
        lobbyuserData.current_emblem_define_id = count > 0 ? current : 0;
        MarkReceived(entries: [7], newUserEntries: []);
    }

    void GameServer_TitleComplete_Notice(Packet packet)
    {
        packet.Read(out int current);
        packet.Read(out int count);
        if (!packet.ReadAll(count, LoginRecordFields.MinTitleSize, LoginRecordFields.ReadTitle,
            lobbyuserData.kx_title))
            return;

        // Follows the same rule as the emblem: a current title is kept only if the list has at
        // least one.
        lobbyuserData.current_title_define_id = count > 0 ? current : 0;
        MarkReceived(entries: [8], newUserEntries: []);
    }
}
