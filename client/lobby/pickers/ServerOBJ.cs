namespace Ironveil.Client;

/// <summary>The card of one game server.</summary>
public sealed class ServerOBJ : PlaceRow
{
    const int ClanText = 1903, ServerText = 1906;
    const int BusyFrom = 1000;

    /// <summary>From 0.</summary>
    [NotStored] public int server_num;
    [NotStored] public byte server_type;
    [NotStored] public ServerSelectUI? serverSelectUI;

    public void Init(KX_SERVER server, ServerSelectUI _serverSelectUI)
    {
        (server_num, server_type, serverSelectUI) = (server.server_number, server.server_type, _serverSelectUI);
        var name = server_type == (byte)eGameServerType.Clan
            ? $"{TLanguageManager.GetText(ClanText)} {TLanguageManager.GetText(ServerText)}"
            : $"{TLanguageManager.GetText(ServerText)} {server_num + 1}";
        Show(name, server.user_count, server.max_user, BusyFrom, server_num == UserInfo.instance.myStats.lobbyuserData.my_server);
    }

    public void OnClick_Confirm() => serverSelectUI!.OnClick_Enter();

    public void OnClick_ServerOBJ()
    {
        serverSelectUI!.selectedServer = server_num;
        serverSelectUI.selectServerType = server_type;
        serverSelectUI.ServerObjSelect(server_num);
    }
}
