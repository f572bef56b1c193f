/*
 * Reads the server's answers about player profiles and hands them to LobbyFriendsUI. A profile
 * arrives in several messages: statistics, outfit, weapons, items, clan name and clan record. Each
 * handler passes on one part, and LobbyFriendsUI opens the profile popup once its parts are
 * complete, so no handler here relies on another having run first. The existence check comes
 * before them and leads to the profile request, while the two Facebook answers supply a name for a
 * friend request or a profile request.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_Social;

namespace Ironveil.Client;

// Server messages about profiles.
public sealed partial class Network_Lobby
{
    MessageHandlers ProfilesHandlers() => new()
    {
        { KX_USER_PROFILE_CHECK_ACK, GameServer_User_Profile_Check_Ack },
        { KX_USER_PROFILE_INFO_NOTICE, GameServer_User_Profile_Info_Notice },
        { KX_USER_PROFILE_CHARACTERINFO_NOTICE, GameServer_User_Profile_Character_Notice },
        { KX_USER_PROFILE_WAREINFO_NOTICE, GameServer_User_Profile_WareInfo_Notice },
        { KX_USER_PROFILE_ITEMINFO_NOTICE, GameServer_User_Profile_ItemInfo_Notice },
        { KX_USER_CLAN_IDCARD_ETCINFO_NOTICE, GameServer_User_Profile_Clan_Idcard_EtcInfo_Notice },
        { KX_PLATFORM_CLAN_USER_RECORD_NOTICE, GameServer_Platform_Clan_User_Record_Notice },
        { KX_USER_FACEBOOK_FRIEND_CHACK_ACK, GameServer_User_FaceBook_Friend_Check_Ack },
        { GameServer_Client_PlatformLogin.KX_PLATFORM_GETNICKNAME_UID_ACK, KX_PLATFORM_GETNICKNAME_UID_ACK },
    };

    /// <summary>
    /// A result other than 0 makes the page request the profile of the name it remembered; 0 ends
    /// the wait with a notice.
    /// </summary>
    void GameServer_User_Profile_Check_Ack(Packet packet)
    {
        packet.Read(out int result);
        Screen<LobbyFriendsUI>()?.UserProfile_Check_Ack(result);
    }

    void GameServer_User_Profile_Info_Notice(Packet packet)
    {
        var stats = new ProfileStats();
        packet.Read(out stats.userNick);
        // An empty name means that there is no such player. The wait has to end here, since no
        // statistics are passed on and the profile would stay incomplete.
        if (stats.userNick.Length == 0)
        {
            UIManager.instance.StopWaiting();
            ShowMessage(Texts.Notice, LobbyFriendsUI.NoSuchPlayerText);
            return;
        }

        packet.Read(out int rank);
        packet.Read(out int emblem);
        packet.Read(out int title);
        // Keeps the lowest eight bits without an overflow error: 5 stays 5, and 257 becomes 1.
        stats.byteClass = unchecked((byte)rank);
        // A negative number means none, like 0.
        stats.nMain_Emblem = Math.Max(emblem, 0);
        stats.nMain_Title = Math.Max(title, 0);
        packet.Read(out stats.nTotalWin);
        packet.Read(out stats.nTotalLose);
        packet.Read(out int kill);
        packet.Read(out int death);
        // Skip numbers that a profile doesn't show, here and below.
        packet.SkipNumbers(2);
        packet.Read(out uint hit);
        // Skipped numbers still have to be consumed, or every later field would be read from the
        // wrong place.
        packet.SkipNumbers(2);
        packet.Read(out uint headchest_hit);
        packet.Read(out stats.dwTotalHeadShot_Kill);
        packet.SkipNumbers(1);
        packet.Read(out stats.nTotalAssist);
        packet.Read(out uint total_survival_round);
        packet.Read(out uint total_round);
        packet.Read(out stats.wTotalSuccess_Mission);
        packet.Read(out int nCode);
        // The raw counts are local and go only into the rates, so this call must follow the last
        // of their reads.
        stats.SetRates(kill, death, hit, headchest_hit, total_survival_round, total_round);
        Screen<LobbyFriendsUI>()?.ProfileInfoSet(stats, nCode);
    }

    void GameServer_User_Profile_Character_Notice(Packet packet)
    {
        packet.Read(out ushort army);
        // The new character only supplies the array, whose length decides how many numbers are
        // read. It must match the number of slots the server sends.
        var worn = new KX_CHARACTER().equip_status;
        for (var i = 0; i < worn.Length; i++)
            packet.Read(out worn[i]);

        Screen<LobbyFriendsUI>()?.ProfileEquipInfo(army, worn);
    }

    void GameServer_User_Profile_WareInfo_Notice(Packet packet)
    {
        packet.Read(out short count);
        // Weapons use the same row reader as the login records, so a change to ReadWare also
        // changes how this message is read.
        Screen<LobbyFriendsUI>()?.ProfileWeaponInfo(packet.ReadRows(count, LoginRecordFields.ReadWare));
    }

    void GameServer_User_Profile_ItemInfo_Notice(Packet packet)
    {
        packet.Read(out ushort count);
        packet.Read(out byte _);
        var items = new Dictionary<int, KX_ITEM>();
        // Items are keyed by iasn; if a number comes twice, the later item replaces the earlier
        // one.
        foreach (var item in packet.ReadRows(count, LoginRecordFields.ReadItem))
            items[item.iasn] = item;

        Screen<LobbyFriendsUI>()?.ProfileItemInfo(items);
    }

    void GameServer_User_Profile_Clan_Idcard_EtcInfo_Notice(Packet packet) =>
        Screen<LobbyFriendsUI>()?.ProfileClanInfo(ReadClanName(packet));

    /// <summary>The message has a clan's id and name, the position of its mark, and the mark.</summary>
    /// <returns>The name; no screen shows the rest.</returns>
    static string ReadClanName(Packet packet)
    {
        // The id comes first and must be read to reach the name. Whatever follows the name stays
        // unread.
        packet.Read(out string _);
        packet.Read(out string name);
        return name;
    }

    void GameServer_Platform_Clan_User_Record_Notice(Packet packet)
    {
        int Next()
        {
            packet.Read(out int number);
            return number;
        }

        // C# evaluates arguments in the order they are written, even when named, so this order is
        // the order of the fields in the packet. Moving one argument would swap values without a
        // compiler error.
        Screen<LobbyFriendsUI>()?.ProfileClanRecordInfo(new ClanRecord(
            clan_win: Next(), clan_lose: Next(), clan_kill: Next(), clan_death: Next(), clan_assist: Next(),
            clan_hit: Next(), clan_headchest_hit: Next(), clan_headshot_kill: Next(), clan_match_count: Next()));
    }

    /// <summary>
    /// The Facebook friend's game name is used at once to send them a friend request.
    /// </summary>
    void GameServer_User_FaceBook_Friend_Check_Ack(Packet packet) =>
        WithFacebookFriend(packet, nick => Screen<LobbyFriendsUI>()?.InviteFriend_Req(nick));

    /// <summary>
    /// The same kind of answer, but here the name leads to a request for the friend's profile.
    /// </summary>
    void KX_PLATFORM_GETNICKNAME_UID_ACK(Packet packet) => WithFacebookFriend(packet, LobbyFriendsUI.ProfileInfo_Req);

    /// <summary>The server returns the game name of a Facebook friend, or nothing if they don't play.</summary>
    static void WithFacebookFriend(Packet packet, Action<string> use)
    {
        const int game = 1610, doesNotPlay = 1615;
        packet.Read(out string nickname);
        // An empty name only shows the notice, so no request is sent without a name.
        if (nickname.Length == 0)
            ShowMessage(game, doesNotPlay);
        else
            use(nickname);
    }
}
