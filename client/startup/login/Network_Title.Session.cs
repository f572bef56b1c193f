using System.Collections;
using System.Text;
using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.SessionServer_Client_ProtocolList;

namespace Ironveil.Client;

// The session server, which identifies the player and assigns a game server.
public sealed partial class Network_Title
{
    /// <summary>
    /// The minimum number of free places on a game server, because other players are on their way there too.
    /// </summary>
    const int ServerReserve = 50;

    const int WaitingText = 2350;
    const int Banned = -2;

    /// <summary>Seconds between leaving the session server and connecting to the game server.</summary>
    const float SwitchDelay = 1;

    /// <summary>
    /// Sent by the session server with its answer to the login. It expects this number in the next requests. The
    /// initial value has no meaning.
    /// </summary>
    ushort _loginserver_id = 99;

    /// <summary>
    /// Whether the account was requested a second time. That happens at once, but further requests have to wait.
    /// </summary>
    bool hasAskedAgain;

    // The game server that was chosen from the list.
    ushort temp_servernum;
    byte temp_servertype;

    // The next attempts to log in, and to find a game server with free places.
    Routine? loginRetry;
    Routine? serverRetry;

    public void ConnectLoginServer()
    {
        if (IsConnected())
            Disconnect();

        lobbyuserData.session_server_connect = false;
        hasAskedAgain = false;
        ForgetDownload();
        Connect(Settings.Get("SessionServer"), Ports.Session, NetContent.eServerType.SessionServer);
    }

    void SessionServer_Connect_Ack(Packet packet)
    {
        lobbyuserData.session_server_connect = true;
        lobbyuserData.plaform_login_ack = false;
    }

    /// <summary>Two texts about asset packs. This client checks its packs itself.</summary>
    static void SessionServer_Platform_BundleCheck_Ack(Packet packet)
    {
        packet.Read(out string _);
        packet.Read(out string _);
    }

    void GameServer_PlatformLogin_Ack(Packet packet)
    {
        // The request is repeated, and a second answer must not start a second login.
        if (lobbyuserData.plaform_login_ack)
            return;

        packet.Read(out int status);
        packet.Read(out int usn);
        // This answer means that the client must ask again.
        if (status == 0 && usn == 0)
        {
            StartRoutine(WaitingPlatformLogin(hasAskedAgain ? RetryDelay : 0));
            hasAskedAgain = true;
            return;
        }

        if (status == Banned)
        {
            isLinked = false;
            if (UIManager.instance.Open<Popup_BanNoticeUI>() is { } notice)
            {
                notice.NickNameText.Value = lobbyuserData.platform_id;
                notice.ReasonText.Value = "Violation of Terms of service";
            }

            UIManager.instance.StopWaiting();
            return;
        }

        lobbyuserData.plaform_login_ack = true;
        lobbyuserData.my_usn = usn;
        if (UIManager.instance.GetUI<LoginUI>(true) is not { } login)
        {
            Fail();
            return;
        }

        login.platform_usn = usn;
        login.Login_Req();
    }

    IEnumerator WaitingPlatformLogin(float delay)
    {
        yield return Wait.Seconds(delay);
        GameNet.TCP!.Send(KX_PLATFORM_LOGIN_REQ, packet =>
        {
            packet.Write((int)lobbyuserData.platform_type);
            packet.Write(lobbyuserData.platform_id);
            packet.Write(lobbyuserData.nCode);
        });
    }

    void SessionServer_Login_Ack(Packet packet)
    {
        const byte accepted = 0, busy = 5;
        packet.Read(out byte result);
        switch (result)
        {
            case accepted:
                StopRoutine(loginRetry);
                loginRetry = null;
                packet.Read(out _loginserver_id);
                SessionServer_ServerList_Req(_loginserver_id, PcRoomUser: false);
                lobbyuserData.login_client_loading = true;
                lobbyuserData.loginserver_id = _loginserver_id;
                break;
            case busy:
                loginRetry = StartRoutine(WatingLoginReq());
                break;
            default:
                Fail();
                break;
        }
    }

    IEnumerator WatingLoginReq()
    {
        yield return Wait.Seconds(RetryDelay);
        UIManager.instance.GetUI<LoginUI>(true)?.Login_Req();
    }

    void SessionServer_ServerList_Req(ushort AcceptLoginServerID, bool PcRoomUser)
    {
        GameNet.TCP!.Send(KX_SERVERLIST_REQ, packet =>
        {
            packet.Write(AcceptLoginServerID);
            packet.Write(PcRoomUser);
        });
    }

    void SessionServer_ServerList_Ack(Packet packet)
    {
        packet.Read(out uint usn);
        packet.Read(out ushort count);
        var servers = new List<KX_SERVER>();
        if (!packet.ReadAll(count, LoginRecordFields.MinServerSize, LoginRecordFields.ReadServer, servers))
        {
            Fail();
            return;
        }

        if (count == 0)
        {
            isLinked = false;
            UIManager.instance.StopWaiting();
            UIManager.instance.Open<InspectionUI>()?.EmergencyinspectionSetting();
            return;
        }

        // Players are never sent to a server of another type automatically.
        const byte normalType = 0;
        var index = servers.FindIndex(server =>
            server.server_type == normalType && server.user_count <= server.max_user - ServerReserve);
        if (index < 0)
        {
            serverRetry = StartRoutine(WaitingJoinServer());
            return;
        }

        StopRoutine(serverRetry);
        UserInfo.instance.myStats.characterStats.usn = usn;
        lobbyuserData.my_usn = (int)usn;
        temp_servernum = servers[index].server_number;
        temp_servertype = servers[index].server_type;
        SessionServer_ServerIP_Req(_loginserver_id, temp_servernum);
    }

    IEnumerator WaitingJoinServer()
    {
        ShowWaiting();
        yield return Wait.Seconds(RetryDelay);
        SessionServer_ServerList_Req(_loginserver_id, PcRoomUser: false);
    }

    static void ShowWaiting()
    {
        if (UIManager.instance.IsOpen<Popup_LoadingUI>())
            UIManager.instance.GetUI<Popup_LoadingUI>(false)!.info.Value = TLanguageManager.GetText(WaitingText);
    }

    void SessionServer_ServerIP_Req(ushort AcceptLoginServerID, ushort ServerNumber)
    {
        GameNet.TCP!.Send(KX_SERVERIP_REQ, packet =>
        {
            packet.Write(AcceptLoginServerID);
            packet.Write(ServerNumber);
        });
    }

    void SessionServer_ServerIP_Ack(Packet packet)
    {
        var payload = packet.BufferRead!.Data.ToArray();
        if (payload.Length == 0)
        {
            Fail();
            return;
        }

        // The first byte is not encrypted, and decrypting removes it.
        var first = payload[0];
        GameNet.Instance.Decrypt(ref payload, GameNet.Instance.Decrypt_PW());
        var address = Encoding.UTF8.GetString([first, .. payload]).Replace("\0", "");

        Disconnect();
        StartRoutine(Check_Disconnect(address));
    }

    IEnumerator Check_Disconnect(string address)
    {
        yield return Wait.Seconds(SwitchDelay);
        Connect(address, Ports.Lobby, NetContent.eServerType.GameServer);
    }
}
