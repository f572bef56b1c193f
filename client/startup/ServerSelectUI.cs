using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList;

namespace Ironveil.Client;

/// <summary>Lets the player change to another game server.</summary>
[Later]
public class ServerSelectUI : UIBase
{
    /// <summary>Number of the chosen server.</summary>
    [NotStored] public int selectedServer;
    [NotStored] public byte selectServerType;

    public void Init(List<KX_SERVER> servers)
    {
    }

    /// <summary>Asks for the address of the chosen server.</summary>
    public void GameServer_Platform_ServerIP_Req()
    {
        if (GameNet.TCP is not { } link)
            return;

        link.GetPacketForSend().Write((ushort)selectedServer);
        link.SendPacket(KX_PLATFORM_SERVERIP_REQ);
    }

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
        UserInfo.instance.myStats.lobbyuserData.my_channel = channel_num;
        if (GameNet.TCP is not { } link)
            return;

        link.GetPacketForSend().Write(channel_num);
        link.SendPacket(KX_ENTERCHANNEL_REQ);
    }

    /// <summary>The player is on the server that he wanted.</summary>
    public void CloseUI() => OnClose();
}
