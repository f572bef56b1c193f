/*
 * Plays the session server and the game server by hand, so that the bytes of the client's login
 * are checked without the real server. Two sockets listen at different addresses, and AcceptClient
 * makes the connection that arrives there the current one, which Expect and SendFromServer then
 * use. The messages must follow the order of the login, because the client sends its next request
 * only after the answer to the last. SendPlayerData and CheckPlayerData belong together: the first
 * sends distinct numbers, the second finds them in the client's state.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Ironveil.Tests;

/// <summary>
/// The whole login, with servers written as plain bytes: what the client sends, and how it reads the answers.
/// </summary>
public sealed class LoginWireTests : NetFixture
{
    /// <summary>
    /// The client sends this name twice: to the session server when signing in, and to the game
    /// server when asking for the player's data.
    /// </summary>
    const string Account = "neo@mail.example";
    const ushort LoginServer = 3, GameServer = 5;

    /// <summary>The number of the player's account.</summary>
    const int AccountNumber = 77;

    /// <summary>
    /// Written as a plain number, because the test checks the bytes and not the client's own enum.
    /// </summary>
    const int Google = 5;

    /// <summary>The RC4 key stream for the MD5 hash of the pass phrase "41928246".</summary>
    static readonly byte[] KeyStream = Convert.FromHexString("1950C1AEDF0B5113F8AE476DBABF1256");

    /// <summary>
    /// Both sockets listen before a test begins, so the client can connect as soon as it starts.
    /// </summary>
    readonly Socket sessions = Listen(Address, Ports.Session);
    readonly Socket games = Listen(OwnAddress.Second, Ports.Lobby);
    /// <summary>
    /// The connection that the test currently answers: first the one to the session server, then
    /// the one to the game server.
    /// </summary>
    Socket server = null!;

    static Socket Listen(string address, int port)
    {
        var listener = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        listener.Bind(IPEndPoint.Parse($"{address}:{port}"));
        listener.Listen();
        return listener;
    }

    public override void Dispose()
    {
        server.Dispose();
        sessions.Dispose();
        games.Dispose();
        base.Dispose();
    }

    /// <summary>Waits until the client connects to this server. From then on, the test acts as it.</summary>
    void AcceptClient(Socket listener)
    {
        // A pending connection makes a listening socket readable. Polling without waiting lets the
        // client keep running, while a blocking Accept would stop it before it has connected.
        PlayUntil(() => listener.Poll(0, SelectMode.SelectRead));
        server = listener.Accept();
    }

    /// <summary>Checks the next message that the client sends.</summary>
    void Expect(Enum message, params object[] fields)
    {
        // The types of the fields matter as much as their values: a ushort and an int with the
        // same number give different bytes. Callers therefore use typed constants and casts.
        var expected = Payload.Frame(message, fields);
        var received = new byte[expected.Length];
        // Waits for the whole message, so that one Receive gets all of it. If the client sends
        // more than expected, the rest stays in the socket and spoils the next comparison.
        PlayUntil(() => server.Available >= expected.Length);
        server.Receive(received);
        // Hexadecimal text makes the differing byte easy to find when the test fails.
        Assert.Equal(Convert.ToHexString(expected), Convert.ToHexString(received));
    }

    void SendFromServer(Enum message, params object[] fields) => server.Send(Payload.Frame(message, fields));

    /// <summary>A text of fixed width.</summary>
    static byte[] FixedText(string text, int size) => Encoding.UTF8.GetBytes(text.PadRight(size, '\0'));

    /// <summary>An address as the session server encrypts it: all letters but the first.</summary>
    static byte[] Encrypt(string address) =>
        [(byte)address[0], .. address.Skip(1).Select((letter, i) => (byte)(letter ^ KeyStream[i])), 0];

    /// <summary>
    /// Runs the login once for a player with a name and once for one without. Both share every step
    /// except the one after the player's data.
    /// </summary>
    [Theory]
    [InlineData("Neo")]
    [InlineData("$0")]
    public void Every_byte_of_the_login_is_exact(string nick)
    {
        const int thailand = 2, isKnown = 1, unused = 0, done = 0;
        const ushort version = 1244;
        const byte accepted = 0;
        // Has to be set before the client signs in, because the login request carries the country.
        // The expected number for it is 2.
        JavaPlugin.instance.CountryType = eCountyType.Thailand;
        Title.Initialize();
        AcceptClient(sessions);
        SendFromServer(KX_CONNECT_ACK);
        GPGSscript.Instance.PlatformInfo_Req(Account);
        Expect(KX_PLATFORM_LOGIN_REQ, Google, Account, thailand);
        PlayUntil(() => User.session_server_connect);
        SendFromServer(KX_PLATFORM_LOGIN_ACK, isKnown, AccountNumber);
        // The server expects exactly these values. "0010" is the guest code from the settings.
        Expect(KX_LOGIN_REQ, version, AccountNumber, "test_510098", 1149685200L, "0010", Settings.Get("ClientToken"));
        // The answer to the login has the same number as this message of the match server.
        SendFromServer(NG_ALIVE_CHECK_ACK, accepted, LoginServer);
        Expect(KX_SERVERLIST_REQ, LoginServer, false);
        const ushort serverCount = 2, clanServer = 4;
        // The clan server comes first in the list, so a client that simply takes the first entry
        // would ask for server 4 instead of 5.
        SendFromServer(KX_SERVERLIST_ACK, (uint)AccountNumber, serverCount,
            Server(eGameServerType.Clan, clanServer, players: 0, "Clans"),
            Server(eGameServerType.Normal, GameServer, players: 250, "One"));
        Expect(KX_SERVERIP_REQ, LoginServer, GameServer);
        // The client can only reach the second socket if it decrypts this address correctly, so
        // the next step checks that too.
        SendFromServer(KX_SERVERIP_ACK, Encrypt(OwnAddress.Second));

        // From here on, all messages go over the connection to the game server.
        AcceptClient(games);
        SendFromServer(KX_CONNECTIONACCEPT_ACK);
        Expect(KX_CONNECTION_REQ, LoginServer, AccountNumber);
        SendFromServer(KX_CONNECTION_ACK, accepted, (ushort)9);
        Expect(KX_SENDUSERDATA_REQ, unused, unused, "guest_194263", "0010", Network_Title.GetLocalIPAddress());
        SendFromServer(KX_SENDUSERDATA_ACK, true);
        Expect(KX_GETDBDATA_REQ, Account, Google);
        // All the data goes out at once, without a request in between. The client's next message
        // shows that it has read it.
        SendPlayerData(nick);
        // Only a player with a name sends their emblem and title. "$0" stands for a player without one, who has to
        // choose it first.
        if (nick == "Neo")
            Expect(KX_SAVE_MAINEMBLEM_NOTICE, 332, 390);
        else
            ChooseName();

        Expect(KX_CHECKBALANCE_REQ);
        SendFromServer(KX_CHECKBALANCE_ACK, 78);
        Expect(KX_MESSENGER_EX_LOGIN_REQ);
        SendFromServer(KX_MESSENGER_EX_LOGIN_ACK, done);
        Expect(KX_CHANNELLIST_REQ, true);
        // The client only enters a channel with more than five free places.
        const byte channelCount = 2, freeChannel = 2;
        // Both channels hold 100 players, so 95 leave five places and 94 leave six. The entries
        // carry no number: the client names a channel by its position, counted from one, and has
        // to ask for 2.
        SendFromServer(KX_CHANNELLIST_ACK, channelCount, Channel("Full", players: 95), Channel("Free", players: 94));
        Expect(KX_ENTERCHANNEL_REQ, freeChannel);
        SendFromServer(KX_ENTERCHANNEL_ACK, done, (int)CHANNEL_TYPE.CT_GENERAL, true);
        PlayUntil(() => IsLobbyLoadingOrOpen);
        // Nothing may be left unread, or the client has sent a message that the test doesn't know.
        // The cash is 78 from the balance, not the 3 from the player's data.
        Assert.Equal((0, 78), (server.Available, User.cash));
        CheckPlayerData();
        Assert.Empty(Errors);

        // Returns the fields of one entry in the order of the message. The casts and parameter
        // types set the width of each field.
        static object[] Server(eGameServerType type, ushort number, ushort players, string name)
        {
            const ushort maxPlayers = 300;
            return [(byte)type, number, players, maxPlayers, name];
        }

        static object[] Channel(string name, ushort players)
        {
            const ushort maxPlayers = 100;
            return [name, players, maxPlayers, (int)CHANNEL_TYPE.CT_GENERAL];
        }
    }

    /// <summary>
    /// The client must notice that the list ends too early and drop the connection, rather than
    /// wait for the rest or go on with half an entry.
    /// </summary>
    [Fact]
    public void An_unreadable_server_list_ends_the_login_at_once()
    {
        Title.Initialize();
        AcceptClient(sessions);
        SendFromServer(KX_CONNECT_ACK);
        PlayUntil(() => User.session_server_connect);
        // Nine servers are announced, and the message ends within the first one.
        const ushort serverCount = 9;
        // Only the type of the first server follows the count, so its number is already missing.
        SendFromServer(KX_SERVERLIST_ACK, (uint)AccountNumber, serverCount, (byte)eGameServerType.Clan);
        PlayUntil(() => SessionErrorChecker.isRecvError);
        Assert.False(Title.IsConnected());
    }

    /// <summary>
    /// The steps depend on each other: the server suggests a name, the popup shows it, the check
    /// has to succeed before the name can be created, and the client takes over the name from the
    /// last answer.
    /// </summary>
    void ChooseName()
    {
        Expect(KX_PLATFORM_RANDOM_NICKNAME_REQ);
        SendFromServer(KX_PLATFORM_RANDOM_NICKNAME_ACK, "Fox12");
        PlayUntil(() => UIManager.instance.GetUI<Popup_Create_Nickname>(false)?.inputfield.Text == "Fox12");
        var popup = UIManager.instance.GetUI<Popup_Create_Nickname>(false)!;
        popup.OnClick_NicknameCheck();
        Expect(KX_CHECKOVERLAPNICKNAME_REQ, "Fox12");
        // The answer says whether the name is taken, so false allows it.
        SendFromServer(KX_CHECKOVERLAPNICKNAME_ACK, false);
        PlayUntil(() => popup.create_ready);
        popup.OnClick_Create();
        Expect(KX_SAVENICKNAME_REQ, "Fox12");
        SendFromServer(KX_SAVENICKNAME_ACK, true, "Fox12");
        PlayUntil(() => User.nick == "Fox12");
    }

    /// <summary>
    /// Each field has another value. What it means is shown by the assertion below that expects it.
    /// </summary>
    void SendPlayerData(string nick)
    {
        // 17 slots with the numbers 100 to 116. The item sent below has number 105, so exactly one
        // slot refers to an item that the player owns.
        var slots = Enumerable.Range(100, 17).ToArray();
        // 20 numbers from 200 to 219, as long, because the client reads eight bytes for each worn
        // item.
        var worn = Enumerable.Range(200, 20).Select(i => (long)i).ToArray();
        // Later messages replace the cash (3) and two kinds of coins (8 and 9). 10 is the stage End_AllTutorial.
        SendFromServer(KX_USERDATAINDB_NOTICE, FixedText(nick, 16), 1, 2, 900, FixedText("ab", 4),
            3, 4, 5, 6, 7, 8, 9, 10, 2);
        SendFromServer(KX_TITLE_COMPLETELIST_NOTICE, 390, 1, 390, true, 11);
        SendFromServer(KX_EMBLEM_COMPLETELIST_NOTICE, 332, 1, 332, true, 12, 13);
        SendFromServer(KX_FACEBOOKINFO_NOTICE, "mail", "id", "token", 14);
        SendFromServer(KX_VIPSERVERTICKET, 15);
        // The count 2 is followed by two entries of code, time left and number of pieces. The flag
        // and the three recoil box counts come after the entries, so a client that skips the
        // second one must still read all its bytes.
        SendFromServer(KX_CLIENTITEM_NOTICE, (short)2, 1029u, 16u, (byte)17, 1703u, 1u, (byte)1, true, 18, 19, 20);
        SendFromServer(KX_RECYCLE_COIN_NOTICE, 21, 22);
        SendFromServer(KX_WEBITEMWAREDATA_ACK, (short)23, (short)24);
        SendFromServer(KX_CHECKPCBANGIP_NOTICE, (byte)3);
        SendFromServer(KX_CLANINFO_NOTICE, "Clan", "Name", (short)3);
        SendFromServer(KX_ITEMDATAINDB_NOTICE, (ushort)1, (byte)9, 105, FixedText("A011", 8), 9000, (ushort)30,
            (byte)1, (byte)2, (byte)3, (byte)4, 25, FixedText("m", 1));
        SendFromServer(KX_WAREDATAINDB_NOTICE, (short)1, 501, slots);
        // The character belongs to player 900, the number that the first message gave as the
        // player's own.
        SendFromServer(KX_CHARACTERDATAINDB_NOTICE, (short)1, 900, 26, 27, 28, 29, 30, (ushort)31, (ushort)32,
            worn, FixedText("c", 1));
    }

    void CheckPlayerData()
    {
        // The account number is expected as both int and long, because the client keeps it in two
        // places.
        AssertParts.Equal((AccountNumber, (long)AccountNumber, GameServer, 0, 2, 0),
            (User.my_usn, UserInfo.instance.myStats.characterStats.usn, User.my_server, User.my_server_type,
            User.my_channel, User.my_channel_type));
        AssertParts.Equal((1, 2, 900, "ab", 4, 5, 6, 7), (User.rank, User.duration, User.fg_usn, User.nick_flag,
            User.salary, User.s_point, User.user_type, User.clan_coin));
        // 21 and 22 come from the later message about coins and must have replaced 8 and 9.
        AssertParts.Equal((21, 22, Tutorial_Type.End_AllTutorial, 2),
            (User.core_coin, User.normal_coin, Tutorial.Instance.tutorial_Type, User.nCode));
        AssertParts.Equal((390, 390, true, 11), (User.current_title_define_id, User.kx_title[0].define_id,
            User.kx_title[0].check, User.kx_title[0].timeleft));
        AssertParts.Equal((332, 332, true, 12, 13), (User.current_emblem_define_id, User.kx_emblem[0].define_id,
            User.kx_emblem[0].check, User.kx_emblem[0].timeleft, User.kx_emblem[0].emblem_effect));
        AssertParts.Equal(("mail", "id", "token", 14, 15),
            (User.fb_email, User.fb_id, User.fb_access_token, User.fb_auto_login, User.vipticket));
        // The client skips the other consumable, which the game no longer supports.
        Assert.Equal([(1029u, 16u, 17u)],
            User.kx_webitem.Values.Select(i => (i.item_code, i.item_timeleft, i.item_count)));
        AssertParts.Equal((true, 18, 19, 20),
            (User.knife_doubleup, User.recoilbox_bronze_count, User.recoilbox_silver_count, User.recoilbox_gold_count));
        Assert.Equal((23, 24, PCBangType.premium_pcbang),
            (User.spray_item, User.db_id_of_applychangeitem, User.pcbang_type));
        // The two texts differ so that an exchange of the clan's id and name is noticed. The grade
        // 3 has to arrive as GRADE_ADMIN.
        Assert.Equal(("Clan", "Name", GradeInClan.GRADE_ADMIN), (User.clan_id, User.clan_name, User.clan_in_grade));

        var item = User.kx_item[105];
        AssertParts.Equal((105, "A011", 9000, 30, 1, 2),
            (item.iasn, item.itemcode, item.duration, item.timeleft, item.enchant_grade, item.enchant_grade2));
        AssertParts.Equal((3, 4, 25, "m"), (item.enchant_type, item.itemvalue, item.bulletmark, item.missionf));
        // The first and last slots show that all 17 were read in order: 100 at index 0 and 116 at
        // index 16.
        Assert.Equal((501, 100, 116), (User.kx_ware[0].iwsn, User.kx_ware[0].iware[0], User.kx_ware[0].iware[16]));
        // Of all the slots, only 105 leads to an item that was sent, so the others must not appear
        // here.
        Assert.Equal([105], User.kx_ware[0].ware_info!.Keys);

        var character = User.kx_character[0];
        AssertParts.Equal((900, 26, 27, 28, 29, 30),
            (character.ig_usn, character.exp, character.win, character.lose, character.kill, character.death));
        // 200 and 219 are the first and last of the 20 worn items. The text after them is only
        // right if exactly 20 were read.
        AssertParts.Equal((31, 32, 200L, 219L, "c"), (character.army, character.skin, character.equip_status[0],
            character.equip_status[19], character.missionf));
    }
}
