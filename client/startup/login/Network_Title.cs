using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;
using static Ironveil.Client.GameServer_Client_ProtocolList_InGameClan;
using static Ironveil.Client.GameServer_Client_ProtocolList_LobbyRenewel;
using static Ironveil.Client.SessionServer_Client_ProtocolList;

namespace Ironveil.Client;

/// <summary>
/// The login: from the connection to the session server until the player is in a channel of a game server. Each
/// answer triggers the next request. The chain only waits when the player has to press START or choose a nickname.
/// </summary>
public sealed partial class Network_Title : Component
{
    /// <summary>Seconds until a busy server is asked again.</summary>
    const float RetryDelay = 3;

    /// <summary>The timeout for an answer in seconds.</summary>
    const double AnswerLimit = 15;

    internal readonly MessageHandlers handlers;
    LobbyUserData lobbyuserData = null!;
    bool NetInitialize;

    /// <summary>Whether the login needs the current connection, so that its end must be reported.</summary>
    bool isLinked;

    public Network_Title()
    {
        handlers = new MessageHandlers
        {
            { KX_CONNECT_ACK, SessionServer_Connect_Ack },
            { KX_LOGIN_ACK, SessionServer_Login_Ack },
            { KX_SERVERLIST_ACK, SessionServer_ServerList_Ack },
            { KX_SERVERIP_ACK, SessionServer_ServerIP_Ack },
            { KX_PLATFORM_LOGIN_ACK, GameServer_PlatformLogin_Ack },
            { KX_CONNECTIONACCEPT_ACK, GameServer_ConnectionAccept_Ack },
            { KX_CONNECTION_ACK, GameServer_Connection_Ack },
            { KX_SENDUSERDATA_ACK, GameServer_SendUserData_Ack },
            { KX_CHANNELLIST_ACK, GameServer_ChannelList_Ack },
            { KX_ENTERCHANNEL_ACK, GameServer_EnterChannel_Ack },
            { KX_CHECKOVERLAPNICKNAME_ACK, GameServer_CheckOverlap_Nickname_Ack },
            { KX_SAVENICKNAME_ACK, GameServer_SaveNicname_Ack },
            { KX_USERLISTINCHANNEL_ACK, GameServer_UserListChannel_Ack },
            { KX_CHECKBALANCE_ACK, GameServer_CheckBalance_Ack },
            { KX_MESSENGER_EX_LOGIN_ACK, GameServer_Messenger_Login_Ack },
            { KX_CLAN_POPUP_NOTICE, GameServer_Clan_Popup_Notice },
            { KX_PLATFORM_BUNDLECHECK_ACK, SessionServer_Platform_BundleCheck_Ack },
            { KX_PLATFORM_RECONNECT_NOTICE, GameServer_Platform_Recconect_Notice },
            { KX_PLATFORM_WEBSHOPID_NOTICE, GameServer_Platform_Webshop_Notice },
            { KX_PLATFORM_RANDOM_NICKNAME_ACK, GameServer_Platform_Random_NickName },
            { KX_USERDATAINDB_NOTICE, GameServer_UserdatainDB_Notice },
            { KX_CHARACTERDATAINDB_NOTICE, GameServer_CharacterDataInDB_Notice },
            { KX_WAREDATAINDB_NOTICE, GameServer_WareDatainDB_Notice },
            { KX_ITEMDATAINDB_NOTICE, GameServer_ItemDataInDB_Notice },
            { KX_CLANINFO_NOTICE, GameServer_ClanInfo_Notice },
            { KX_CHECKPCBANGIP_NOTICE, GameServer_CheckPcbangIP_Notice },
            { KX_WEBITEMWAREDATA_ACK, GameServer_WebItemWareData_Ack },
            { KX_RECYCLE_COIN_NOTICE, GameServer_Recycle_Coin_notice },
            { KX_CLIENTITEM_NOTICE, GameServer_ClientItem_Notice },
            { KX_VIPSERVERTICKET, GameServer_VipServerTicket },
            { KX_FACEBOOKINFO_NOTICE, GameServer_FacebookInfo_Notice },
            { KX_EMBLEM_COMPLETELIST_NOTICE, GameServer_Emblem_completeList_Notice },
            { KX_TITLE_COMPLETELIST_NOTICE, GameServer_TitleComplete_Notice },
        };
    }

    /// <summary>Starts a new login.</summary>
    public void Initialize()
    {
        Prepare();
        ConnectLoginServer();
    }

    /// <summary>Resets connections and player data, without connecting yet.</summary>
    public void Prepare()
    {
        NetInitialize = GameNet.Instance.Initialize();
        GameNet.TCP!.CreateSession();
        var stats = UserInfo.instance.myStats;
        lobbyuserData = stats.lobbyuserData;
        lobbyuserData.Init();
        stats.gameRoomData.Init();
        // Another account may be signing in.
        stats.clanData.Reset();
        LookUpAddress();
    }

    public static void QuitGame() => App.Quit();

    /// <summary>Callback for a message box: quits if the player confirms.</summary>
    public static void quit_callback(bool isOK)
    {
        if (isOK)
            QuitGame();
    }

    /// <summary>Callback for a message box: opens the store and quits if the player confirms.</summary>
    public static void callback(bool isOK)
    {
        if (isOK)
            App.OpenAddress(Settings.Get("StorePage"));

        quit_callback(isOK);
    }

    public bool IsConnected() => GameNet.TCP is { } link && link.IsConnected();

    protected override void EveryFrame()
    {
        // After an error, the player can only return to the title, which creates a new connection.
        if (!NetInitialize || SessionErrorChecker.isRecvError)
            return;

        ReciveTCPMessage();
        WatchLink();
    }

    void ReciveTCPMessage() => handlers.Drain(GameNet.TCP);

    /// <summary>
    /// A client that only waits sends nothing, so it would not notice that the server has disconnected.
    /// </summary>
    void WatchLink()
    {
        if (!isLinked || GameNet.TCP is not { } link)
            return;

        // The player's data arrive in many messages. AwaitsAnswer is false again after the first of them.
        var isSilent = (link.AwaitsAnswer || isDownloading) && Clock.Now - link.QuietSince > AnswerLimit;
        if (isSilent || !link.IsConnected())
            Fail();
    }

    /// <summary>Tells the player that the login has failed, and returns to the title.</summary>
    void Fail()
    {
        isLinked = false;
        GameNet.TCP?.Disconnect();
        SessionErrorChecker.PostNetworkError();
    }

    void Connect(string ip, ushort port, NetContent.eServerType serverType)
    {
        GameNet.Instance.IP = ip;
        GameNet.Instance.Port = port;
        isLinked = GameNet.TCP!.Connect(ip, port, serverType);
    }

    void Disconnect()
    {
        isLinked = false;
        GameNet.TCP!.Disconnect();
    }
}
