using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Changing to another game server: through the session server, which provides the address, and a login on the new
// server. The lobby stays open.
public sealed partial class Network_Lobby
{
    /// <summary>The text for a server that can't be entered.</summary>
    const int ServerText = 2319;

    /// <summary>The timeout for an answer of the next server in seconds.</summary>
    const double AnswerLimit = 15;

    /// <summary>
    /// What has arrived from the new server. Each message with the player's data sets its own entry; the numbers have
    /// no other meaning.
    /// </summary>
    readonly bool[] connect_check = new bool[13];

    /// <summary>Whether everything had arrived and the change was continued.</summary>
    bool isDataComplete;

    void GameServer_ServerList_Ack(Packet packet)
    {
        packet.Read(out uint _);
        packet.Read(out ushort count);
        var servers = new List<KX_SERVER>();
        for (; count > 0 && packet.IsRemainData(); count--)
            servers.Add(packet.ReadServer());

        OpenPicker(eUItype.ServerSelectUI);
        Screen<ServerSelectUI>()?.Init(servers);
    }

    void GameServer_Platform_ServerIp_Ack(Packet packet)
    {
        packet.Read(out int _);
        packet.Read(out string address);
        GameNet.Instance.ChangeGameServerIP = address;
        Screen<ServerSelectUI>()?.Leave_Server_Req();
    }

    void GameServer_ExitGameServer_Ack(Packet packet)
    {
        packet.Read(out lobbyuserData.timestamp);
        // This looks up the address of this device. The new server asks for it later.
        Network_Title.LookUpAddress();
        GameNet.Instance.IP = Settings.Get("SessionServer");
        GameNet.Instance.Port = Ports.Session;
        GameNet.TCP!.Disconnect();
        lobbyuserData.requestedChannelLists.Clear();
        GameNet.TCP.Connect(GameNet.Instance.IP, GameNet.Instance.Port, NetContent.eServerType.SessionServer);
    }

    void SessionServer_Connect_Ack(Packet packet)
    {
        if (GameNet.TCP!.ConnectedServerType != NetContent.eServerType.SessionServer)
            return;

        Send(SessionServer_Client_ProtocolList.KX_RELOGIN_REQ, p =>
        {
            p.Write(lobbyuserData.my_usn);
            p.Write(lobbyuserData.timestamp);
            p.Write(lobbyuserData.loginserver_id);
        });
    }

    void SessionServer_Relogin_Ack(Packet packet)
    {
        packet.Read(out bool isAccepted);
        if (!isAccepted)
        {
            Fail(ServerText);
            return;
        }

        Array.Clear(connect_check);
        isDataComplete = false;
        Screen<ServerSelectUI>()?.Enter_Server_Req(GameNet.Instance.ChangeGameServerIP, Ports.Lobby);
    }

    void GameServer_ConnectionAccept_Ack(Packet packet)
    {
        var key = GameNet.Instance.PublicKey;
        Send(KX_CONNECTION_REQ, p =>
        {
            p.Write(lobbyuserData.loginserver_id);
            p.Write(lobbyuserData.my_usn);
            p.Write(key.Length);
            p.Write(key, 0, key.Length);
        });
    }

    void GameServer_ConnectionAck(Packet packet)
    {
        packet.Read(out byte result);
        if (result != 0)
        {
            Fail(ServerText);
            return;
        }

        if (Screen<ServerSelectUI>() is { } picker)
        {
            lobbyuserData.my_server = (ushort)picker.selectedServer;
            lobbyuserData.my_server_type = picker.selectServerType;
        }

        packet.Read(out ushort _);
        packet.Read(out uint length);
        if (length > 0 && packet.CanHold(length, 1))
        {
            var key = new byte[length];
            packet.Read(ref key!);
            GameNet.Instance.SetServerPublicKey(key);
        }

        GameServer_SendUserData_Req();
    }

    public void GameServer_SendUserData_Req() => Network_Title.GameServer_SendUserData_Req();

    void GameServer_SendUserData_Ack(Packet packet)
    {
        packet.Read(out bool isAccepted);
        if (!isAccepted)
        {
            Fail(ServerText);
            return;
        }

        Send(KX_GETDBDATA_REQ, p =>
        {
            p.Write(lobbyuserData.platform_id);
            p.Write((int)lobbyuserData.platform_type);
        });
    }

    /// <summary>Called when a message with the player's data has arrived.</summary>
    /// <param name="entry">The message's entry in <see cref="connect_check"/>.</param>
    void MarkReceived(int entry)
    {
        connect_check[entry] = true;
        Complete_ReciveData();
    }

    /// <summary>
    /// Continues when everything has arrived. The same messages can also arrive without a change of the server, and
    /// again after it.
    /// </summary>
    public void Complete_ReciveData()
    {
        if (isDataComplete || connect_check.Contains(false))
            return;

        isDataComplete = true;
        Messenger_Login_Req();
    }

    // The lobby already knows this data, so only its arrival counts. Network_Lobby.Player.cs sets
    // entries 0 and 2.
    void GameServer_VipServerTicket(Packet packet) => MarkReceived(1);

    void GameServer_WareDatainDB_Notice(Packet packet) => MarkReceived(3);

    void GameServer_CheckPcbangIP_Notice(Packet packet) => MarkReceived(4);

    void GameServer_FacebookInfo_Notice(Packet packet) => MarkReceived(5);

    void GameServer_Emblem_completeList_Notice(Packet packet) => MarkReceived(6);

    void GameServer_TitleComplete_Notice(Packet packet) => MarkReceived(7);

    void GameServer_ItemDataInDB_Notice(Packet packet) => MarkReceived(8);

    void GameServer_ClientItem_Notice(Packet packet) => MarkReceived(9);

    void GameServer_WebItemWareData_Ack(Packet packet) => MarkReceived(10);

    void GameServer_UserdatainDB_Notice(Packet packet) => MarkReceived(12);

    /// <summary>Without a change of the server, this message is about coins, which the lobby doesn't display.</summary>
    void GameServer_Recycle_Coin_notice(Packet packet)
    {
        if (UIManager.instance.IsOpen(eUItype.ServerSelectUI))
            MarkReceived(11);
    }

    public void Messenger_Login_Req() => SendEmpty(KX_MESSENGER_EX_LOGIN_REQ);

    void GameServer_Messenger_Login_Ack(Packet packet)
    {
        packet.Read(out int result);
        if (result == 0)
            GameServer_ChannelList_Req();
        else
            Fail(ServerText);
    }

    public void GameServer_ChannelList_Req()
    {
        const bool isLoggingIn = false;
        Send(KX_CHANNELLIST_REQ, p => p.Write(isLoggingIn));
    }

    void GameServer_ForcedDisconnectUser_Ack(Packet packet)
    {
        const int disconnected = 2022;
        SessionErrorChecker.ShowFarewell(Texts.Notice, disconnected, Callback);
    }

    public void Callback(bool isOK) => Core.instance.QuitGame();

    /// <summary>If the server disconnects or doesn't answer, the player would be stuck in the lobby.</summary>
    void WatchServerChange()
    {
        if (!lobbyuserData.selecting_server || GameNet.TCP is not { } link)
            return;

        var isSilent = link.AwaitsAnswer && Clock.Now - link.QuietSince > AnswerLimit;
        if (!isSilent && link.IsConnected())
            return;

        lobbyuserData.selecting_server = false;
        SessionErrorChecker.PostNetworkError();
    }

    /// <summary>From here the player can only return to the title.</summary>
    void Fail(int text)
    {
        lobbyuserData.selecting_server = false;
        UIManager.instance.StopWaiting();
        UIManager.instance.OpenTextUI(Texts.Error, text, TextUIType.Netwrok, BackToTitle);
    }

    public void BackToTitle(bool isOK)
    {
        if (isOK)
            Core.DisconnectToTitle();
    }
}
