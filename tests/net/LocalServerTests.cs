/*
 * Runs a LocalServer inside the test process and checks how it treats connections, accounts, time
 * and configuration. The tests that need a player talk to it through RawClient connections: some
 * use LogIn for a whole sign-in, others connect to a single port and write each field themselves.
 * A refusal shows as an IOException while waiting for the answer. Tests about time advance a
 * ManualClock and let the server loop take its turns, so a minute passes at once. The server is
 * disposed at the end of each test that starts one.
 */
using System.Net.Sockets;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The local server's connections, accounts and clock, with simple clients.</summary>
public class LocalServerTests : NetFixture
{
    /// <summary>
    /// The first login creates the account and uses up its admission. The stranger then goes
    /// straight to the lobby port and names the same account, so only the missing admission can
    /// tell the two apart.
    /// </summary>
    [Fact]
    public async Task A_game_server_only_accepts_players_from_the_session_server()
    {
        var options = Options(Data);
        using var server = new LocalServer(options);
        // This creates account 1. Its admission to the game server is used up afterwards.
        (await RawClient.LogIn(Address, "neo", options.AddressKey)).Dispose();

        using var stranger = await RawClient.Connect(Address, options.LobbyPort);
        await stranger.Receive(KX_CONNECTIONACCEPT_ACK);
        // Ignored, because the client hasn't signed in yet.
        await stranger.Send(KX_CHECKBALANCE_REQ);
        // The declared types choose the overload of Write, and with it the width of the field: two
        // bytes for the server, four for the account.
        const ushort loginServer = 1;
        const int account = 1;
        await stranger.Send(KX_CONNECTION_REQ, p =>
        {
            p.Write(loginServer);
            p.Write(account);
        });
        // The connection must end without an acknowledgement. An IOException instead of the
        // awaited message is how that shows here.
        await Assert.ThrowsAsync<IOException>(() => stranger.Receive(KX_CONNECTION_ACK));
    }

    /// <summary>
    /// When signing in through the publisher, the client sends no account name. The mail address is used instead.
    /// </summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(true, 2)]
    [InlineData(false, 0)]
    [InlineData(false, 2)]
    public async Task Both_ways_to_sign_in_lead_to_the_player_s_account(bool namesAccount, int country)
    {
        var options = Options(Data);
        using var server = new LocalServer(options);
        using var wire = await RawClient.Connect(Address, options.SessionPort);
        await wire.Ask(KX_PLATFORM_LOGIN_REQ, KX_PLATFORM_LOGIN_ACK, p =>
        {
            p.Write((int)PlatformType.Google);
            if (namesAccount)
                p.Write("neo@mail.example");

            p.Write(country);
            var mail = namesAccount ? "another@mail.example" : "neo@mail.example";
            p.Write(mail);
            const int androidSystem = 0;
            p.Write(androidSystem);
        });
        // Bots are accounts too and are filtered out. Single also fails if the login has created a
        // second account, for example one for the mail address that should have been ignored.
        var account = Assert.Single(server.Accounts.All, a => !a.IsBot);
        Assert.Equal(("neo@mail.example", country), (account.Id, account.Country));
    }

    /// <summary>
    /// The account name has 300 characters. The request goes out with Send instead of Ask, because
    /// no answer may come: the server has to end the connection.
    /// </summary>
    [Fact]
    public async Task An_endless_account_id_is_refused()
    {
        var options = Options(Data);
        using var server = new LocalServer(options);
        using var wire = await RawClient.Connect(Address, options.SessionPort);
        await wire.Send(KX_PLATFORM_LOGIN_REQ, p =>
        {
            p.Write((int)PlatformType.Google);
            p.Write(new string('n', 300));
            p.Write(0); // country
        });
        await Assert.ThrowsAsync<IOException>(() => wire.Receive(KX_PLATFORM_LOGIN_ACK));
    }

    /// <summary>
    /// The later login wins. The first connection has to receive the notice before it ends, so the
    /// order of Receive and ReadToEnd is part of the check.
    /// </summary>
    [Fact]
    public async Task An_account_can_only_be_online_once()
    {
        var options = Options(Data);
        using var server = new LocalServer(options);
        using var first = await RawClient.LogIn(Address, "neo", options.AddressKey);
        using var second = await RawClient.LogIn(Address, "neo", options.AddressKey);
        await first.Receive(KX_FORCEDDISCONNECTUSER_ACK);
        await first.ReadToEnd();
        // An answer here shows that only the older connection was ended, although both belong to
        // the same account.
        await second.Ask(KX_CHECKBALANCE_REQ, KX_CHECKBALANCE_ACK);
        // The first player leaves the list only after a turn of the server.
        Assert.True(SpinWait.SpinUntil(() => server.Lobbies[0].Players.Count == 1, TimeSpan.FromSeconds(10)));
    }

    /// <summary>
    /// Neo asks for the list in both cases. With rooms it contains neo as well, without rooms only
    /// trinity.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Players_of_a_channel_see_each_other(bool hasRooms)
    {
        var options = Options(Data);
        using var server = new LocalServer(options);
        using var first = await RawClient.LogIn(Address, "neo", options.AddressKey);
        using var second = await RawClient.LogIn(Address, "trinity", options.AddressKey);
        const byte channel = 1;
        var list = await first.Ask(KX_USERLISTINCHANNEL_REQ, KX_USERLISTINCHANNEL_ACK, p =>
        {
            p.Write(channel);
            // The same flag is given to ReadChannelUser below, because it decides how an entry is
            // read. The two must agree.
            p.Write(hasRooms);
        });

        list.Read(out ushort _);
        list.Read(out ushort count);
        var names = new List<string>();
        // Stops early if an entry can't be read. The list of names is then too short, and the
        // comparison fails.
        for (; count > 0 && list.ReadChannelUser(hasRooms, out var user); count--)
            names.Add(user.nickname);

        // The list without rooms contains the players that can be invited.
        string[] users = hasRooms ? ["neo", "trinity"] : ["trinity"];
        // The server chooses the nicknames, so they are looked up by account. The order counts as
        // well.
        Assert.Equal(users.Select(user => server.Accounts.FindOrCreate(user).Nick), names);
        Assert.Equal(0, list.BytesLeft);
    }

    /// <summary>
    /// Follows a player from the first game server to the second: leave the channel, ask for the
    /// address, exchange the exit for a ticket, show the ticket to the session server, and connect
    /// to the new lobby.
    /// </summary>
    [Fact]
    public async Task A_player_changes_the_game_server_with_a_ticket()
    {
        var options = Options(Data) with
        {
            GameServers = [System.Net.IPAddress.Parse(Address), System.Net.IPAddress.Parse(OwnAddress.Second)],
        };
        using var server = new LocalServer(options);
        uint ticket;
        string next;
        // This block ends the old connection before the ticket is used. The address and the ticket
        // are declared outside, because they are needed later.
        using (var player = await RawClient.LogIn(Address, "neo", options.AddressKey))
        {
            await player.Ask(KX_LEAVECHANNEL_REQ, KX_LEAVECHANNEL_ACK);
            // Servers are counted from zero here, so 1 is the second entry of GameServers. The
            // comparison with OwnAddress.Second confirms it.
            const ushort secondServer = 1;
            var address = await player.Ask(KX_PLATFORM_SERVERIP_REQ, KX_USERGAMESERVERIP_ACK,
                p => p.Write(secondServer));
            address.Read(out int _);
            address.Read(out next);
            (await player.Ask(KX_EXITGAMESERVER_REQ, KX_EXITGAMESERVER_ACK)).Read(out ticket);
        }

        Assert.Equal(OwnAddress.Second, next);
        const int account = 1, keySize = 140;
        const ushort loginServer = 1;
        using var session = await RawClient.Connect(Address, options.SessionPort);
        // All attempts share one connection, so a refused ticket must be answered with false and
        // must not end the session.
        async Task<bool> IsAccepted(uint shownTicket)
        {
            (await session.Ask(KX_RELOGIN_REQ, KX_RELOGIN_ACK, p =>
            {
                p.Write(account);
                p.Write(shownTicket);
                p.Write(loginServer);
            })).Read(out bool isAccepted);
            return isAccepted;
        }

        // Only the right ticket counts, and only once.
        Assert.False(await IsAccepted(ticket + 1));
        Assert.True(await IsAccepted(ticket));
        Assert.False(await IsAccepted(ticket));

        using var lobby = await RawClient.Connect(next, options.LobbyPort);
        // Succeeds only after the accepted ticket: the first test of this class shows that the
        // lobby turns away an account without an admission.
        await lobby.Ask(KX_CONNECTION_REQ, KX_CONNECTION_ACK, p =>
        {
            p.Write(loginServer);
            p.Write(account);
            p.Write(keySize);
            p.Write(new byte[keySize], 0, keySize);
        });
    }

    [Fact]
    public async Task The_server_stops_a_minute_after_the_last_connection()
    {
        var clock = new ManualClock();
        var options = Options(Data) with { Clock = clock };
        using var server = new LocalServer(options);
        // Advances the clock second by second, so that the server gets its turns in between
        // instead of one big leap. Returns whether the server has ended by then, without waiting
        // for it.
        async Task<bool> EndsAfter(int seconds)
        {
            for (; seconds > 0; seconds--)
            {
                clock.Added += TimeSpan.FromSeconds(1);
                // What is due runs after the first turn, and has run by the second one.
                await server.Loop.Do(() => { });
                await server.Loop.Do(() => { });
            }

            return server.Ended.IsCompleted;
        }

        // The minute begins when the connection is closed.
        using (await RawClient.Connect(Address, options.SessionPort))
        {
            Assert.True(SpinWait.SpinUntil(() => server.LinkCount == 1, 10000));
            // 70 seconds are more than the minute, so only the open connection keeps the server
            // running.
            Assert.False(await EndsAfter(70));
        }

        // The server notices the closed connection on its own time. The clock must stand still
        // until then, or the seconds would be counted too early.
        Assert.True(SpinWait.SpinUntil(() => server.LinkCount == 0, 10000));
        Assert.False(await EndsAfter(55));
        // 55 and 10 make 65 seconds since the connection was closed, which is past the minute.
        Assert.True(await EndsAfter(10));
    }

    [Fact]
    public async Task Scheduled_actions_run_on_time_when_the_date_is_set_back()
    {
        var clock = new ManualClock();
        using var server = new LocalServer(Options(Data) with { Clock = clock });
        var done = new TaskCompletionSource();
        // The action is scheduled from within the loop, and the test waits until that is done
        // before it touches the clock.
        await server.Loop.Do(() => server.Loop.After(TimeSpan.FromSeconds(5), done.SetResult));
        // The date goes back ten minutes while six seconds pass. By the date, the action due after
        // five seconds would still be almost ten minutes away.
        clock.DateError = TimeSpan.FromMinutes(-10);
        clock.Added += TimeSpan.FromSeconds(6);
        // A missed action ends in a TimeoutException instead of a test that hangs.
        await done.Task.WaitAsync(TimeSpan.FromSeconds(10));
    }

    [Fact]
    public async Task Only_the_manager_file_is_served()
    {
        var options = Options(Data);
        using var server = new LocalServer(options);
        using var web = new HttpClient { BaseAddress = new Uri($"http://{Address}:{options.ManagerPort}") };
        Assert.Equal("Android,3,,true,,,\n", await web.GetStringAsync("/ManagerFile.txt"));
        // GetAsync doesn't throw on an error status, unlike GetStringAsync above, so the status
        // itself can be compared.
        Assert.Equal(System.Net.HttpStatusCode.NotFound, (await web.GetAsync("/accounts.json")).StatusCode);
    }

    [Fact]
    public void Connections_from_other_machines_are_refused()
    {
        // IPAddress.Any would listen on every network interface of the machine. The constructor
        // has to refuse it, so there is no server to dispose.
        var options = Options(Data) with { GameServers = [System.Net.IPAddress.Any] };
        Assert.Throws<ArgumentException>(() => new LocalServer(options));
    }

    [Fact]
    public void A_second_server_does_not_start()
    {
        using var server = new LocalServer(Options(Data));
        // The second server gets its own data folder, so that the two can only collide over the
        // address and port.
        Assert.Throws<SocketException>(() => new LocalServer(Options(Path.Combine(Data, "second"))));
    }

    [Fact]
    public void New_players_get_existing_weapons()
    {
        // The tables have to be loaded first: the lookups below search them for the codes that the
        // kit hands out.
        CSVManager.instance.ReadAllCsv();
        var account = new Account();
        StartingKit.Read().Give(account);
        Assert.NotEmpty(account.Items);
        Assert.All(account.Items, item => Assert.NotNull(CSVManager.instance.GetStringItem(CSVManager.CSVList.Weapon,
            "ITEMCODE", item.Code, "NAME")));
        // A slot refers to its weapon by the item's serial, so 0 would mean a loadout without a
        // primary weapon.
        Assert.All(account.Loadouts, loadout => Assert.NotEqual(0, loadout.Slots[LoadoutRules.Primary]));
        Assert.NotNull(CSVManager.instance.GetStringItem(CSVManager.CSVList.Force, "DEFINEID",
            account.Characters[0].Army.ToString(), "UNIQUEID"));
    }
}
