using System.Net;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>
/// One game server with its players and channels. Each feature of the lobby is a separate class that registers the
/// messages it handles.
/// </summary>
public sealed class LobbyServer : Service<Player>
{
    const int ChannelCount = 13;

    /// <summary>
    /// The number of ids for each kind of player: players, load-test bots and bots. Ids from 60000 on are used for
    /// vehicles and dummies.
    /// </summary>
    const int IdsOfKind = 20000;

    readonly Dictionary<ushort, Player> players = [];
    readonly ChannelBots[] channelBots;

    /// <summary>The last id that was given to each kind of player.</summary>
    readonly int[] lastIds = new int[3];

    public LobbyServer(LocalServer server, ushort number, IPAddress address) : base(server.Loop)
    {
        Server = server;
        Number = number;
        Address = address;
        EncryptedAddress = SessionServer.Encrypt(Address.ToString(), server.Options.AddressKey);
        Channels = Enumerable.Range(1, ChannelCount).Select(CreateChannel).ToArray();
        channelBots = Channels.Select(c => new ChannelBots(this, c)).ToArray();
        Matches = new MatchServer(this);
        _ = new LoginArea(this);
        _ = new NicknameArea(this);
        _ = new ChannelArea(this);
        _ = new ServerChangeArea(this);
        _ = new AccountArea(this);
        _ = new AdArea(this);
        _ = new RoomArea(this);
        _ = new RoomSettingsArea(this);
        _ = new MemberArea(this);
        _ = new MatchArea(this);
        _ = new QuickMatchArea(this);
        _ = new RewardArea(this);

        _ = new PossessionArea(this);
        _ = new ItemArea(this);
        _ = new UseArea(this);
        _ = new EnchantArea(this);
        _ = new EmblemArea(this);

        _ = new ShopArea(this);
        _ = new CapsuleArea(this);

        _ = new ChatArea(this);
        _ = new FriendArea(this);
        _ = new ProfileArea(this);
        _ = new ClanArea(this);
        _ = new ClanListArea(this);
        _ = new RankingArea(this);
        On(KX_PLATFORM_INQUIRY_REQ, server.Community.Inquiries.Submit);

        _ = new AttendanceArea(this);
        _ = new MissionArea(this);
        _ = new SupplyBoxArea(this);
        _ = new PassArea(this);
        _ = new DiscountArea(this);
        _ = new ExchangeArea(this);
        _ = new CouponArea(this);
        _ = new MailArea(this);
        _ = new TutorialArea(this);
    }

    Channel CreateChannel(int number)
    {
        var type = (int)ChannelRules.TypeOf(number);
        return new Channel((byte)number, type, Server) { NeedsClan = IsForClans || type == Channel.ForClans };
    }

    public LocalServer Server { get; }

    public ushort Number { get; }

    public IPAddress Address { get; }

    public bool IsForClans => Address.Equals(Server.Options.ClanServer);

    /// <summary>
    /// The public address as clients receive it. Encrypted when the server starts, because the first use of
    /// cryptography takes 20 ms.
    /// </summary>
    public byte[] EncryptedAddress { get; }

    public IReadOnlyList<Channel> Channels { get; }

    public IReadOnlyCollection<Player> Players => players.Values;

    public MatchServer Matches { get; }

    public IReadOnlyList<ChannelBots> ChannelBots => channelBots;

    public ChannelBots BotsOf(Channel channel) => channelBots[channel.Number - 1];

    public Player? FindPlayer(ushort id) => players.GetValueOrDefault(id);

    public override void Start(IPAddress address, int port)
    {
        base.Start(address, port);
        Matches.Start();
    }

    public override void Dispose()
    {
        base.Dispose();
        Matches.Dispose();
    }

    /// <summary>
    /// Gives a player an id and marks their account as online. The player with the lowest id in a match simulates its
    /// vehicles, which only a real client can do. So players get the lowest ids, and load-test bots lower ones than
    /// bots.
    /// </summary>
    public void AddPlayer(Player player)
    {
        var kind = 0;
        if (player.IsBot)
            kind = 2;
        else if (player.IsLoadTestBot)
            kind = 1;

        do
        {
            lastIds[kind] = lastIds[kind] % (IdsOfKind - 1) + 1;
            player.Id = (ushort)(kind * IdsOfKind + lastIds[kind]);
        }
        while (!players.TryAdd(player.Id, player));

        Server.SetOnline(player);
    }

    /// <summary>
    /// Writes a row of the server list: uint8 type, uint16 number, uint16 players, uint16 capacity, text name.
    /// </summary>
    public void Describe(Packet packet)
    {
        var playersInChannels = channelBots.Sum(c => c.Population);
        var otherPlayers = players.Values.Count(p => p.Channel is null);
        packet.Write((byte)(IsForClans ? eGameServerType.Clan : eGameServerType.Normal));
        packet.Write(Number);
        packet.Write((ushort)(playersInChannels + otherPlayers));
        packet.Write((ushort)(ChannelCount * Channel.MaxPlayers));
        packet.Write($"Ironveil {Number + 1}");
    }

    protected override Player OnConnected(Link link)
    {
        link.Send(KX_CONNECTIONACCEPT_ACK);
        return new Player(link);
    }

    protected override void OnDisconnected(Player player) => RemovePlayer(player);

    /// <summary>Called when a person has disconnected or a bot leaves.</summary>
    public void RemovePlayer(Player player)
    {
        player.Channel?.Leave(player);
        if (players.Remove(player.Id))
            Server.SetOffline(player);
    }

    protected override bool MaySend(Player player, Message message) =>
        player.IsLoggedIn || LoginArea.IsLoginMessage(player, message);
}
