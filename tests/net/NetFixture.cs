using System.Net;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The client objects that a login needs, and a free loopback address for a test's server.</summary>
public abstract class NetFixture : EngineFixture
{
    const string SessionServerSetting = "KX_SessionServer";
    const string AddressKey = "41928246";

    /// <summary>Messages whose last fields the client doesn't need.</summary>
    static readonly HashSet<ushort> MessagesWithUnusedEnd =
    [
        .. new Enum[]
        {
            KX_CONNECTION_ACK, KX_ENTERROOM_ACK, KX_GAMEREADY_ACK, KX_INVITATION_ACK, KX_CHANGEROOMTYPE_NOTICE,
            KX_DATALOADINGSTART, KX_CHANGEROOMORDER_NOTICE, KX_CLAN_FIGHTRECORD_ACK, KX_CLAN_TOP_RECORD_USER_NOTICE,
            KX_CLAN_POPUP_NOTICE, KX_CLAN_INVITE_ACK, KX_MESSENGER_EX_LOGIN_NOTICE, KX_MESSENGER_EX_ADDFRIEND_NOTICE,
            KX_PLATFORM_CHECK_EXIST_MONTHPACKAGE_ACK, KX_GAMEROOM_ID_NOTICE, KX_USER_CLAN_IDCARD_ETCINFO_NOTICE,
        }.Select(message => message.Number()),
    ];

    protected static readonly string Address = OwnAddress.First;

    protected readonly Network_Title Title;
    protected readonly LobbyUserData User;

    EmulatedNetwork? network;

    protected NetFixture()
    {
        Environment.SetEnvironmentVariable(SessionServerSetting, Address);
        Scenes.StartEmpty(nameof(eSceneType.Title));
        UserInfo.instance.Init();
        User = UserInfo.instance.myStats.lobbyuserData;

        SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!);
        SceneObject.Create("Core").Add<LoadSceneManager>();
        SceneObject.Create("Checker").Add<SessionErrorChecker>();
        Title = SceneObject.Create("Network_Title").Add<Network_Title>();
    }

    /// <summary>
    /// Puts an emulated network between client and server. From then on, the client connects through it. Its clock is
    /// the game's.
    /// </summary>
    protected EmulatedNetwork UseNetwork()
    {
        network = new EmulatedNetwork(OwnAddress.OfNetwork(0), Address, AddressKey, () => Clock.Now);
        Environment.SetEnvironmentVariable(SessionServerSetting, network.Address.ToString());
        return network;
    }

    protected static ServerOptions Options(string folder) => new()
    {
        Address = IPAddress.Parse(Address),
        GameServers = [IPAddress.Parse(Address)],
        AddressKey = AddressKey,
        Folder = folder,
    };

    /// <summary>
    /// From now on, a client handler that reads more or less than the server has sent fails the test. Handlers that
    /// read nothing at all are ignored.
    /// </summary>
    protected void DemandExactReading() => MessageHandlers.Handled += CheckReading;

    static void CheckReading(Packet packet)
    {
        if (packet.BufferRead!.HasRunShort)
            Log.Error($"message {packet.CommandID}: the handler reads more than was sent");
        else if (packet.BytesLeft > 0 && packet.BytesLeft < packet.DataSize
            && !MessagesWithUnusedEnd.Contains(packet.CommandID))
            Log.Error($"message {packet.CommandID}: the handler leaves {packet.BytesLeft} bytes");
    }

    /// <summary>Runs a change on the server's loop.</summary>
    protected static void OnServer(LocalServer server, Action change) =>
        server.Loop.Do(change).GetAwaiter().GetResult();

    /// <summary>Signs in as the player does on the sign-in screen.</summary>
    protected void SignIn(string id)
    {
        const int country = 0;
        const int androidSystem = 0;
        PlayUntil(() => User.session_server_connect);
        User.platform_id = id;
        User.platform_type = PlatformType.Google;
        var packet = GameNet.TCP!.GetPacketForSend();
        packet.Write((int)PlatformType.Google);
        packet.Write(id);
        packet.Write(country);
        packet.Write(id + "@mail.example");
        packet.Write(androidSystem);
        GameNet.TCP.SendPacket(GameServer_Client_PlatformLogin.KX_PLATFORM_LOGIN_REQ);
    }

    protected static bool IsLobbyLoadingOrOpen => LoadSceneManager.instance.currentScene == eSceneType.Lobby;

    public override void Dispose()
    {
        MessageHandlers.Handled -= CheckReading;
        Environment.SetEnvironmentVariable(SessionServerSetting, null);
        GameNet.Instance.OrNull()?.Destroy();
        network?.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
