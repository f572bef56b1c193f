using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

/// <summary>
/// Lets the player change to another game server. The client leaves the channel, asks for the server's address, leaves
/// the current server, signs in at the session server again and connects to the new one. <see cref="Network_Lobby"/>
/// sends the next request after each answer.
/// </summary>
public sealed class ServerSelectUI : UIBase
{
    const int None = -1;
    const int RefusedText = 2319, NoneChosenText = 2320, OnlyClansText = 1600;

    public Transform content = null!;

    /// <summary>The template of a card.</summary>
    public ServerOBJ serverOBJ = null!;

    [NotStored] public List<KX_SERVER> kx_server = [];

    /// <summary>The number of the selected server, set by <see cref="ServerOBJ.OnClick_ServerOBJ"/>.</summary>
    [NotStored] public int selectedServer = None;

    /// <summary>The type of the selected server, an <see cref="eGameServerType"/>.</summary>
    [NotStored] public byte selectServerType;

    /// <summary>One card for each server, in the order of the list.</summary>
    [NotStored] public List<ServerOBJ> sObj = [];

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static UIManager Screens => UIManager.instance;

    public static void RequestList()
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

    /// <summary>Marks the player's current server. Nothing is selected until the player clicks a card.</summary>
    public void Init(List<KX_SERVER> servers)
    {
        kx_server = servers;
        sObj = Rows.Show(content, serverOBJ, kx_server, (row, server) => row.Init(server, this));
        selectedServer = None;
        ServerObjSelect(User.my_server);
    }

    /// <summary>Highlights the card of a server. This doesn't change <see cref="selectedServer"/>.</summary>
    /// <param name="selectObjNum">The number of a server, which isn't its position in the list.</param>
    public void ServerObjSelect(int selectObjNum)
    {
        foreach (var row in sObj)
            row.button.IsSelected = row.server_num == selectObjNum;

        Screens.StopWaiting();
    }

    public void TouchRefresh() => RequestList();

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

    /// <summary>Requests the address of the selected server.</summary>
    public void GameServer_Platform_ServerIP_Req() =>
        GameNet.TCP?.Send(KX_PLATFORM_SERVERIP_REQ, p => p.Write((ushort)selectedServer));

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

    /// <summary>Called when the player has arrived on the selected server, or was already on it.</summary>
    public void CloseUI()
    {
        if (Screens.GetOpen<LobbyTopUI>() is not { } bar)
        {
            OnClose();
            return;
        }

        Screens.GetOpen<Lobby_MainUI>()?.ShowServerAndChannel();
        bar.LockQuickMatch(Util.IsClanGameServerType());
        // At once, because another click on the page would start the next change.
        bar.LeavePage();
    }
}
