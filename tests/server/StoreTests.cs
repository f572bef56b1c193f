using System.Diagnostics;
using Ironveil.Server;
using Microsoft.Data.Sqlite;

namespace Ironveil.Tests;

public class StoreTests : ServerFixture
{
    /// <summary>A request that only these tests use, and its answer.</summary>
    const GameServer_Client_ProtocolList Request = (GameServer_Client_ProtocolList)65000,
        Answer = (GameServer_Client_ProtocolList)65001;

    string Database => Path.Combine(Data, "server.db");

    [Fact]
    public async Task Changes_of_a_turn_survive_a_restart_and_no_number_is_used_twice()
    {
        var neo = await Enter("neo");
        var leaver = await Enter("leaver");
        await neo.Ask(KX_PLATFORM_UPDATE_COUNTRY_CODE_REQ, KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, 4);
        await leaver.Ask(KX_PLATFORM_WITHDRAW_REQ, KX_PLATFORM_WITHDRAW_ACK);
        await OnLoop(() => neo.Account.Items[1].Condition = 1234);
        Restart();

        var again = Server.Accounts.Find(1)!;
        Assert.Equal((neo.Nick, 4, 1234), (again.Nick, again.Country, again.Items[1].Condition));
        Assert.Null(Server.Accounts.FindNick(leaver.Nick));
        Assert.Equal(3, (await Enter("stranger")).Account.Number);
    }

    [Fact]
    public async Task Every_stored_property_marks_its_row_as_used()
    {
        var silent = new List<string>();
        foreach (var type in typeof(Row).Assembly.GetTypes().Where(t => t.IsSubclassOf(typeof(Row)) && !t.IsAbstract))
        {
            var row = (Row)Activator.CreateInstance(type)!;
            row.RowSet = Server.Store.Open<Account>($"probe {type.Name}");
            foreach (var property in Store.Json.GetTypeInfo(type).Properties.Where(p => p.Set is not null
                && p.DeclaringType != typeof(Row) && !p.IsExtensionData))
            {
                await OnLoop(() =>
                {
                    // Reading a list or an object marks the row too, because its contents may be changed afterwards.
                    var value = property.Get!(row);
                    if (property.PropertyType.IsValueType || property.PropertyType == typeof(string))
                        property.Set!(row, value);

                    if (!row.IsTouched)
                        silent.Add($"{type.Name}.{property.Name}");
                });
            }
        }

        Assert.Empty(silent);
    }

    [Fact]
    public async Task A_handler_that_throws_changes_nothing_and_answers_nothing()
    {
        var neo = await Enter("neo");
        var nick = neo.Nick;
        var sp = neo.Account.Sp;
        var items = neo.Account.Items.Count;
        await OnLoop(() => Server.Lobbies[0].On(new Message(Request.Number()), (player, _) =>
        {
            Server.Accounts.Rename(player.Account, "Halfway");
            Server.Transactions.Deal(player.Account, [Goods.Sp(7)], [Goods.Item("A011")]);
            Server.Accounts.FindOrCreate("ghost");
            player.Send(new Message(Answer.Number()));
            throw new InvalidOperationException("half way");
        }));
        await neo.ReceiveAll();
        await neo.Send(Request);

        Assert.Empty((await neo.ReceiveAll()).Intersect([Answer, KX_GETSALARY_NOTICE, KX_REWARDITEM_NOTICE]));
        Assert.Equal((nick, sp, items), (neo.Nick, neo.Account.Sp, neo.Account.Items.Count));
        Assert.Equal((neo.Account, null, null),
            (Server.Accounts.FindNick(nick), Server.Accounts.FindNick("Halfway"), Server.Accounts.Find(2)));
        ExpectError("half way");
    }

    [Theory]
    [InlineData("substr(json, 1, 90)")]
    [InlineData("'null'")]
    [InlineData("json_set(json, '$.Sp', 'plenty')")]
    [InlineData("json_set(json, '$.Nick', null)")]
    [InlineData("json_remove(json, '$.Id')")]
    [InlineData("json_set(json, '$.Items[0]', null)")]
    [InlineData("json_remove(json, '$.Loadouts[0].Slots[3]')")]
    public async Task A_damaged_row_affects_one_account_and_is_kept(string damage)
    {
        var nick = (await Enter("neo")).Nick;
        await Enter("unlucky");
        Restart();
        Ask($"update rows set json = {damage} where kind = 'account' and number = 2");
        var damaged = Ask("select json from rows where kind = 'account' and number = 2");

        Assert.Equal((nick, null), (Server.Accounts.Find(1)!.Nick, Server.Accounts.Find(2)));
        Assert.Equal(3, (await Enter("unlucky")).Account.Number);
        Assert.Equal(damaged, Ask("select json from damaged where number = 2"));
        ExpectError("account 2 can't be read", times: 1);
    }

    [Fact]
    public async Task Fields_of_another_version_are_kept()
    {
        await Enter("neo");
        Restart();
        Ask("update rows set json = json_set(json, '$.Pets', 3, '$.Items[0].Paint', 'red') where kind = 'account'");
        await (await Enter("neo")).Ask(KX_PLATFORM_UPDATE_COUNTRY_CODE_REQ, KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, 5);
        Assert.Equal("5 3 red", Ask("""
            select (json ->> 'Country') || ' ' || (json ->> 'Pets') || ' ' || (json ->> '$.Items[0].Paint')
            from rows where kind = 'account'
            """));
    }

    [Fact]
    public async Task A_full_disk_stops_the_server_before_it_answers()
    {
        var neo = await Enter("neo");
        await OnLoop(() =>
        {
            // Now the file can't grow any more.
            Server.Store.File.Run("pragma max_page_count = 1");
            Server.Lobbies[0].On(new Message(Request.Number()), (player, _) =>
            {
                Server.Transactions.Give(player.Account, [.. Enumerable.Repeat(Goods.Item("A011"), 500)]);
                player.Send(new Message(Answer.Number()));
            });
        });
        var items = neo.Account.Items.Count;
        var answer = neo.Ask(Request, Answer);
        await Server.Ended.WaitAsync(TimeSpan.FromSeconds(10));
        ExpectError("disk is full");

        // Closes the connection, so that the player stops waiting.
        Server.Lobbies[0].Dispose();
        await Assert.ThrowsAnyAsync<Exception>(() => answer);
        Restart();
        Assert.Equal(items, Server.Accounts.Find(1)!.Items.Count);
    }

    [Fact]
    public void A_folder_that_can_not_be_used_is_reported_and_left_unchanged()
    {
        (StoreFault, string) Refusal(string folder)
        {
            var refusal = Assert.Throws<StoreException>(() => new Store(folder));
            return (refusal.Fault, refusal.Message);
        }

        File.WriteAllText(Database, new string('x', 5000));
        var (fault, message) = Refusal(Data);
        Assert.Equal(StoreFault.Damaged, fault);
        Assert.Contains("not a database", message);
        Assert.Equal(5000, new FileInfo(Database).Length);

        (fault, message) = Refusal(Path.Combine(Database, "below"));
        Assert.Equal(StoreFault.NotWritable, fault);
        Assert.StartsWith("can't use " + Database, message);

        File.Delete(Database);
        _ = Server;
        Assert.Equal((StoreFault.InUse, "another server uses " + Data), Refusal(Data));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_server_whose_file_is_deleted_stops_before_it_answers_again(bool isReplaced)
    {
        if (OperatingSystem.IsWindows())
            return; // Files in use can't be deleted there.

        var neo = await Enter("neo");
        File.Delete(Database);
        if (isReplaced)
            File.WriteAllText(Database, "another");

        var answer = neo.Ask(KX_PLATFORM_UPDATE_COUNTRY_CODE_REQ, KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, 4);
        await Server.Ended.WaitAsync(TimeSpan.FromSeconds(10));
        Assert.Equal(StoreFault.FileMissing, Server.Loop.Fault);
        ExpectError("was deleted or replaced");
        Server.Lobbies[0].Dispose();
        await Assert.ThrowsAnyAsync<Exception>(() => answer);
    }

    [Fact]
    public async Task An_empty_file_is_moved_aside_with_the_changes_beside_it()
    {
        File.WriteAllText(Database, "");
        File.WriteAllText(Database + "-wal", "changes");
        Assert.Equal(1, (await Enter("neo")).Account.Number);
        Assert.Equal(("", "changes"), (File.ReadAllText(Database + ".1"), File.ReadAllText(Database + ".1-wal")));
        ExpectError("was empty");
    }

    [Fact]
    public async Task Numbers_continue_after_the_rows_if_the_table_of_numbers_is_lost()
    {
        await Enter("neo");
        await Enter("tank");
        Restart();
        Ask("drop table numbers");
        Assert.Equal((3, 1), ((await Enter("stranger")).Account.Number, (await Enter("neo")).Account.Number));
    }

    /// <summary>Kills the server process again and again. KX_Kills=100 makes this a long test.</summary>
    [Fact]
    public async Task Everything_that_was_answered_is_complete_after_a_kill()
    {
        var chance = new Random(1);
        var answered = new Dictionary<string, (int Number, string Nick, int Bought)>();
        // The cheapest weapon for rent. Each purchase adds its days.
        var offer = Table.Read("WeaponShopList")
            .Where(r => r["PRICE_TYPE"] == "S" && r.Int("DURATION") < ItemRules.Permanent)
            .MinBy(r => r.Int("PRICE"))!;
        var key = Settings.Get("AddressKey");
        var visitors = 0;
        var kills = int.Parse(Settings.Get("Kills", "10"));
        for (var kill = 0; kill < kills; kill++)
        {
            using var server = StartProcess();
            var busy = new TaskCompletionSource();
            var clients = Enumerable.Range(0, 3).Select(_ => Task.Run(async () =>
            {
                while (true)
                {
                    var id = $"visitor{Interlocked.Increment(ref visitors)}";
                    using var wire = await RawClient.LogIn(OwnAddress.First, id, key);
                    for (var bought = 1; bought <= 4; bought++)
                    {
                        await wire.Ask(KX_BUYARMS_REQ, KX_BUYARMS_ACK, p => p.Write(offer.Int("ITEMID")));
                        lock (answered)
                            answered[id] = (wire.Account, wire.Nick, bought);

                        busy.TrySetResult();
                    }
                }
            })).ToArray();
            await Task.WhenAny([busy.Task, .. clients]);
            await Task.Delay(chance.Next(15));
            server.Kill();
            await server.WaitForExitAsync();
            await Assert.ThrowsAnyAsync<Exception>(() => Task.WhenAll(clients));
        }

        using var store = new Store(Path.Combine(Data, "server"));
        var accounts = store.Open<Account>("account");
        Assert.InRange(answered.Count, kills, accounts.All.Count);
        int Bought(Account account) =>
            (account.Items.Find(i => !i.IsPermanent)?.DaysLeft(DateTimeOffset.UtcNow) ?? 0) / offer.Int("DURATION");

        Assert.All(accounts.All, a => Assert.Equal(StartingKit.Read().Sp, a.Sp + Bought(a) * offer.Int("PRICE")));
        Assert.All(answered, a =>
        {
            var kept = accounts.Find(a.Value.Number)!;
            Assert.Equal((a.Key, a.Value.Nick), (kept.Id, kept.Nick));
            // The server may have saved one more purchase without answering.
            Assert.InRange(Bought(kept), a.Value.Bought, a.Value.Bought + 1);
        });
    }

    Process StartProcess()
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Ironveil.Server");
        var start = new ProcessStartInfo(program) { RedirectStandardOutput = true };
        start.Environment["KX_ServerData"] = Path.Combine(Data, "server");
        start.Environment["KX_SessionServer"] = OwnAddress.First;
        start.Environment["KX_ComputerPlayers"] = "0";
        var server = Process.Start(start)!;
        Assert.Contains("listening", server.StandardOutput.ReadLine());
        return server;
    }

    string? Ask(string sql)
    {
        using var file = new SqliteConnection($"Data Source={Database};Pooling=false");
        file.Open();
        return new SqliteCommand(sql, file).ExecuteScalar() as string;
    }
}
