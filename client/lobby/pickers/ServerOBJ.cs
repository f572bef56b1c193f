/*
 * Fills a card from a game server's record and hands clicks to the owning page, which checks the
 * selection and starts the change of server.
 */
namespace Ironveil.Client;

/// <summary>The card of a game server.</summary>
public sealed class ServerOBJ : ServerOrChannelCard
{
    const int ClanText = 1903, ServerText = 1906;
    /// <summary>
    /// Show divides the number of players by this: 999 gives the first load, 1000 the second, and
    /// 2000 or more the last.
    /// </summary>
    const int BusyFrom = 1000;

    /// <summary>Each server has the picture of a map.</summary>
    static readonly MAP_INDEX[] Pictures =
    [
        MAP_INDEX.MAP_REPAIRCENTER, MAP_INDEX.MAP_CLASSICSHANGHAI, MAP_INDEX.MAP_CARGOSHIP, MAP_INDEX.MAP_NERVEGAS,
    ];

    public Image picture = null!;
    public Text server_name = null!;
    public Text server_state = null!;

    /// <summary>Starts at 0.</summary>
    [NotStored] public int server_num;
    [NotStored] public byte server_type;
    [NotStored] public ServerSelectUI? serverSelectUI;

    public void Init(KX_SERVER server, ServerSelectUI _serverSelectUI)
    {
        server_num = server.server_number;
        server_type = server.server_type;
        serverSelectUI = _serverSelectUI;
        // A clan server's name has no number; server 0 of another type is shown as 1.
        server_name.Value = server_type == (byte)eGameServerType.Clan
            ? $"{TLanguageManager.GetText(ClanText)} {TLanguageManager.GetText(ServerText)}"
            : $"{TLanguageManager.GetText(ServerText)} {server_num + 1}";
        // The pictures repeat after the fourth server, so server 5 gets picture 5 % 4 = 1, the
        // second one.
        picture.Sprite = _serverSelectUI.GetImage((int)Pictures[server_num % Pictures.Length], "MapImage", size: 0);
        var isCurrent = server_num == UserInfo.instance.myStats.lobbyuserData.my_server;
        Show(server_state, server.user_count, server.max_user, BusyFrom, isCurrent);
    }

    public void OnClick_Confirm() => serverSelectUI!.OnClick_Enter();

    /// <summary>
    /// Stores the type with the number, because OnClick_Enter checks the clan rule without
    /// searching the list.
    /// </summary>
    public void OnClick_ServerOBJ()
    {
        serverSelectUI!.selectedServer = server_num;
        serverSelectUI.selectServerType = server_type;
        serverSelectUI.ServerObjSelect(server_num);
    }
}
