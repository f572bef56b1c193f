using System.Collections;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// The game server, from its greeting until the player is in a channel.
public sealed partial class Network_Title
{
    /// <summary>The timeout for the address lookup. Without a working name service it could take minutes.</summary>
    const int LookUpMilliseconds = 500;

    static Task<string>? localAddress;
    Routine? channelRetry;

    void GameServer_ConnectionAccept_Ack(Packet packet)
    {
        GameNet.TCP!.Send(KX_CONNECTION_REQ, request =>
        {
            request.Write(_loginserver_id);
            request.Write(lobbyuserData.my_usn);
        });
    }

    void GameServer_Connection_Ack(Packet packet)
    {
        packet.Read(out byte result);
        if (result != 0)
        {
            // A game server that refuses a player still sends the list of servers. The local one closes the connection
            // instead.
            SessionServer_ServerList_Req(_loginserver_id, PcRoomUser: false);
            return;
        }

        lobbyuserData.my_server = temp_servernum;
        lobbyuserData.my_server_type = temp_servertype;
        GameServer_SendUserData_Req();
    }

    /// <summary>
    /// Sends data about the device to a game server, which then accepts the request for the player's data.
    /// </summary>
    internal static void GameServer_SendUserData_Req()
    {
        localAddress ??= Task.Run(GetLocalIPAddress);
        GameNet.TCP!.Send(KX_SENDUSERDATA_REQ, packet =>
        {
            const int unused = 0;
            var isAddressKnown = localAddress.Wait(LookUpMilliseconds);
            packet.Write(unused);
            packet.Write(unused);
            packet.Write(Settings.Get("GuestAccount"));
            packet.Write(Settings.Get("GuestCode"));
            packet.Write(isAddressKnown ? localAddress.Result : IPAddress.Loopback.ToString());
        });
    }

    /// <summary>Starts to look up the device's address early, before a server needs it.</summary>
    internal static void LookUpAddress() => localAddress = Task.Run(GetLocalIPAddress);

    /// <summary>The device's IPv4 address; without a network, the loopback address.</summary>
    public static string GetLocalIPAddress()
    {
        try
        {
            var addresses = Dns.GetHostAddresses(Dns.GetHostName(), AddressFamily.InterNetwork);
            return (addresses.FirstOrDefault() ?? IPAddress.Loopback).ToString();
        }
        catch (SocketException)
        {
            return IPAddress.Loopback.ToString();
        }
    }

    public enum ADDRESSFAM
    {
        IPv4 = 0,
        IPv6 = 1,
    }

    /// <summary>
    /// The first address of that family on the last network interface that has one, or an empty string.
    /// </summary>
    [Unused]
    public static string Client_IP(ADDRESSFAM Addfam)
    {
        var family = Addfam == ADDRESSFAM.IPv4 ? AddressFamily.InterNetwork : AddressFamily.InterNetworkV6;
        var address = NetworkInterface.GetAllNetworkInterfaces()
            .Select(card => card.GetIPProperties().UnicastAddresses)
            .Select(addresses => addresses.FirstOrDefault(a => a.Address.AddressFamily == family))
            .LastOrDefault(found => found is not null);
        return address?.Address.ToString() ?? "";
    }

    void GameServer_SendUserData_Ack(Packet packet)
    {
        packet.Read(out bool isAccepted);
        if (!isAccepted)
        {
            Fail();
            return;
        }

        GameNet.TCP!.Send(KX_GETDBDATA_REQ, request =>
        {
            request.Write(lobbyuserData.platform_id);
            request.Write((int)lobbyuserData.platform_type);
        });
        isDownloading = true;
    }

    void GameServer_Platform_Random_NickName(Packet packet)
    {
        const bool usesItem = false;
        packet.Read(out string nick);
        UIManager.instance.Open<Popup_Create_Nickname>(usesItem, Owner, nick);
    }

    void GameServer_CheckOverlap_Nickname_Ack(Packet packet)
    {
        packet.Read(out bool isTaken);
        UIManager.instance.StopWaiting();
        UIManager.instance.GetUI<Popup_Create_Nickname>(true)?.NicknameCheckAck(isTaken);
    }

    void GameServer_SaveNicname_Ack(Packet packet)
    {
        packet.Read(out bool isSaved);
        packet.Read(out string nick);
        UIManager.instance.GetUI<Popup_Create_Nickname>(true)?.CreateAck(isSaved, nick);
    }

    static void Save_MainEmblem_Notice()
    {
        var user = UserInfo.instance.myStats.lobbyuserData;
        GameNet.TCP!.Send(KX_SAVE_MAINEMBLEM_NOTICE, packet =>
        {
            packet.Write(user.current_emblem_define_id);
            packet.Write(user.current_title_define_id);
        });
    }

    /// <summary>Continues the login when the player has a name.</summary>
    public void GameServer_CheckBalance_Req() => GameNet.TCP!.SendEmpty(KX_CHECKBALANCE_REQ);

    void GameServer_CheckBalance_Ack(Packet packet)
    {
        packet.Read(out lobbyuserData.cash);
        GameServer_Messenger_Login_Req();
    }

    static void GameServer_Messenger_Login_Req() => GameNet.TCP!.SendEmpty(KX_MESSENGER_EX_LOGIN_REQ);

    void GameServer_Messenger_Login_Ack(Packet packet)
    {
        packet.Read(out int result);
        if (result == 0)
            GameServer_ChannelList_Req();
        else
            Fail();
    }

    static void GameServer_ChannelList_Req()
    {
        const bool isLoggingIn = true;
        GameNet.TCP!.Send(KX_CHANNELLIST_REQ, packet => packet.Write(isLoggingIn));
    }

    void GameServer_ChannelList_Ack(Packet packet)
    {
        packet.Read(out byte count);
        var channels = new List<KX_CHANNEL>();
        if (!packet.ReadAll(count, LoginRecordFields.MinChannelSize, LoginRecordFields.ReadChannel, channels))
        {
            Fail();
            return;
        }

        var channelNumber = StartChannel.Find(channels, lobbyuserData.rank);
        if (channelNumber == 0)
        {
            channelRetry = StartRoutine(WatingJoinChannel());
            return;
        }

        // The retry has ended by now, unless the server has sent a list without a request.
        StopRoutine(channelRetry);
        GameServer_EnterChannelReq((byte)channelNumber);
    }

    /// <summary>All channels are full: requests the list again after a while.</summary>
    IEnumerator WatingJoinChannel()
    {
        ShowWaiting();
        yield return Wait.Seconds(RetryDelay);
        GameServer_ChannelList_Req();
    }

    void GameServer_EnterChannelReq(byte _channel)
    {
        lobbyuserData.my_channel = _channel;
        GameNet.TCP!.Send(KX_ENTERCHANNEL_REQ, packet => packet.Write(_channel));
    }

    void GameServer_EnterChannel_Ack(Packet packet)
    {
        packet.Read(out int _);
        packet.Read(out int type);
        packet.Read(out bool isAccepted);
        if (!isAccepted)
        {
            GameServer_ChannelList_Req();
            return;
        }

        lobbyuserData.my_channel_type = type;
        EnterLobby();
    }

    public static void GameServer_UserListChannel_Req() => GameNet.TCP?.Send(KX_USERLISTINCHANNEL_REQ, packet =>
    {
        const bool withRooms = true;
        packet.Write(UserInfo.instance.myStats.lobbyuserData.my_channel);
        packet.Write(withRooms);
    });

    /// <summary>
    /// The players in the channel. If a server sends them at login, they also open the lobby. The title scene has
    /// no open room, so the checks for one have no effect.
    /// </summary>
    void GameServer_UserListChannel_Ack(Packet packet)
    {
        var isInRoom = UIManager.instance.IsOpen(eUItype.Lobby_EnterRoomUI);
        packet.Read(out ushort _);
        packet.Read(out ushort count);
        if (!packet.CanHold(count, LoginRecordFields.MinChannelUserSize))
            return;

        lobbyuserData.kx_channeluser.Clear();
        for (var i = 0; i < count; i++)
        {
            if (!packet.ReadChannelUser(hasRoom: !isInRoom, out var user))
                continue;

            lobbyuserData.kx_channeluser[user.id] = user;
            if (user.nickname != lobbyuserData.nick)
                continue;

            lobbyuserData.id = user.id;
            lobbyuserData.color_codename = user.color_codename;
        }

        UIManager.instance.StopWaiting();
        var room = isInRoom ? UIManager.instance.GetUI<Lobby_EnterRoomUI>(false) : null;
        EnterLobby();
        room?.InvitePopup_ACK();
    }

    void EnterLobby()
    {
        // From here on, the lobby watches the connection.
        isLinked = false;
        LoadSceneManager.instance.LoadScene(eSceneType.Lobby);
    }

    void GameServer_Clan_Popup_Notice(Packet packet)
    {
        packet.Read(out ushort code);
        if (code == (ushort)REWARD_REASON.RR_KICK_NOTICE)
            UIManager.instance.GetUI<LobbyClanUI>(true)?.Clan_Reset();
    }

    void GameServer_Platform_Recconect_Notice(Packet packet)
    {
        Disconnect();
        Connect(GameNet.Instance.IP, GameNet.Instance.Port, NetContent.eServerType.GameServer);
    }

    void GameServer_Platform_Webshop_Notice(Packet packet)
    {
        packet.Read(out lobbyuserData.webShopId);
        UIManager.instance.GetUI<Lobby_MainUI>(false)?.ShowWebShop();
    }
}
