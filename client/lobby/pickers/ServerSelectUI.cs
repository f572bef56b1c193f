using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

/// <summary>Lets the player change to another game server.</summary>
public sealed class ServerSelectUI : UIBase
{
    const int None = -1;
    const int RefusedText = 2319, NoneChosenText = 2320, OnlyClansText = 1600;

    public Transform content = null!;

    /// <summary>Template of a card.</summary>
    public ServerOBJ serverOBJ = null!;

    [NotStored] public List<KX_SERVER> kx_server = [];

    /// <summary>Number of the chosen server.</summary>
    [NotStored] public int selectedServer = None;
    [NotStored] public byte selectServerType;

    /// <summary>A card for each server, in the order of the list.</summary>
    [NotStored] public List<ServerOBJ> sObj = [];

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static UIManager Screens => UIManager.instance;

    public static void AskForList()
    {
        GameNet.TCP?.SendEmpty(KX_PLATFORM_SERVERLIST_REQ);
        Screens.Wait();
    }

    public override void OnOpen(object[] args)
    {
        selectedServer = None;
        Screens.StopWaiting();
        base.OnOpen(args);
    }

    public override void OnClose()
    {
        selectedServer = None;
        Screens.StopWaiting();
        base.OnClose();
    }

    /// <summary>The player's own server is marked, but none is chosen until he touches one.</summary>
    public void Init(List<KX_SERVER> servers)
    {
        kx_server = servers;
        sObj = Rows.Show(content, serverOBJ, kx_server, (row, server) => row.Init(server, this));
        selectedServer = None;
        ServerObjSelect(User.my_server);
    }

    /// <param name="selectObjNum">A server's number, whatever its place in the list.</param>
    public void ServerObjSelect(int selectObjNum)
    {
        foreach (var row in sObj)
            row.button.IsSelected = row.server_num == selectObjNum;

        Screens.StopWaiting();
    }

    public void TouchRefresh() => AskForList();

    public void OnClick_Enter()
    {
        if (selectedServer == User.my_server)
        {
            CloseUI();
        }
        else if (selectedServer == None)
        {
            Screens.OpenTextUI(RefusedText, NoneChosenText);
        }
        else if (selectServerType == (byte)eGameServerType.Clan && User.clan_in_grade <= 0)
        {
            Screens.OpenTextUI(RefusedText, OnlyClansText);
        }
        else
        {
            Screens.Wait();
            Leave_Channel_Req();
            User.selecting_server = true;
        }
    }

    public void Leave_Channel_Req() => GameNet.TCP?.SendEmpty(KX_LEAVECHANNEL_REQ);

    /// <summary>Asks for the address of the chosen server.</summary>
    public void GameServer_Platform_ServerIP_Req() => GameNet.TCP?.Send(KX_PLATFORM_SERVERIP_REQ, p => p.Write((ushort)selectedServer));

    public void Leave_Server_Req() => GameNet.TCP?.SendEmpty(KX_EXITGAMESERVER_REQ);

    public void Enter_Server_Req(string server_ip, ushort port)
    {
        if (GameNet.TCP is not { } link)
            return;

        link.Disconnect();
        link.Connect(server_ip, port, NetContent.eServerType.GameServer);
    }

    public void Enter_Channel_Req(byte channel_num)
    {
        User.my_channel = channel_num;
        GameNet.TCP?.Send(KX_ENTERCHANNEL_REQ, p => p.Write(channel_num));
    }

    /// <summary>The player is on the server that he wanted.</summary>
    public void CloseUI()
    {
        if (Screens.GetOpen<LobbyTopUI>() is not { } bar)
        {
            OnClose();
            return;
        }

        Screens.GetOpen<Lobby_MainUI>()?.ShowPlace();
        bar.LockQuickMatch(Util.IsClanGameServerType());
        Screens.StopWaiting();
        bar.OnClick_Back();
    }
}
