using System.Diagnostics;
using Ironveil.Server;
using Microsoft.Data.Sqlite;

namespace Ironveil.Tests;

/// <summary>The file in which the server keeps its accounts: what survives a restart, a kill or damage.</summary>
public class StoreTests : ServerFixture
{
    const string Rifle = "A011";

    /// <summary>A request that only these tests use, and its answer.</summary>
    const GameServer_Client_ProtocolList Request = (GameServer_Client_ProtocolList)65000,
        Answer = (GameServer_Client_ProtocolList)65001;

    string Database => Path.Combine(Data, "server.db");

    [Fact]
    public async Task Changes_of_a_turn_survive_a_restart_and_no_number_is_used_twice()
    {
        var neo = await Enter("neo");
        var leaver = await Enter("leaver");
        const int country = 4, condition = 1234;
        await neo.Ask(KX_PLATFORM_UPDATE_COUNTRY_CODE_REQ, KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, country);
        await leaver.Ask(KX_PLATFORM_WITHDRAW_REQ, KX_PLATFORM_WITHDRAW_ACK);
        await OnLoop(() => neo.Account.Items[1].Condition = condition);
        Restart();

        var kept = Server.Accounts.Find(neo.Account.Number)!;
        Assert.Equal((neo.Nick, country, condition), (kept.Nick, kept.Country, kept.Items[1].Condition));

        // The leaver's account is gone, but the next account doesn't get its number.
        Assert.Null(Server.Accounts.FindNick(leaver.Nick));
        Assert.Equal(leaver.Account.Number + 1, (await Enter("stranger")).Account.Number);
    }

    [Fact]
    public async Task Every_stored_property_marks_its_row_as_touched()
    {
        var silent = new List<string>();
        foreach (var type in typeof(Row).Assembly.GetTypes().Where(t => t.IsSubclassOf(typeof(Row)) && !t.IsAbstract))
        {
            var row = (Row)Activator.CreateInstance(type)!;
            row.RowSet = Server.Store.Open<Account>($"probe {type.Name}");
            foreach (var property in Store.Json.GetTypeInfo(type).Properties.Where(p => p.Set is not null
                && p.DeclaringType != typeof(Row) && !p.IsExtensionData))
            {
                // The end of each turn saves the row and resets IsTouched, so every property gets its own turn.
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

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_handler_that_fails_changes_nothing_and_answers_nothing(bool failsWhenSaving)
    {
        var neo = await Enter("neo");
        var nick = neo.Nick;
        var sp = neo.Account.Sp;
        var items = neo.Account.Items.Count;
        await OnLoop(() => Server.Lobbies[0].On(new Message(Request.Number()), (player, _) =>
        {
            Server.Accounts.Rename(player.Account, "Halfway");
            Server.Transactions.Deal(player.Account, [Goods.Sp(7)], [Goods.Item(Rifle)]);
            Server.Accounts.FindOrCreate("ghost");
            player.Send(new Message(Answer.Number()));
            if (!failsWhenSaving)
                throw new InvalidOperationException("half way");

            // JSON can't contain this.
            player.Account.Level = float.NaN;
        }));
        await neo.ReceiveAll();
        await neo.Send(Request);

        Assert.Empty((await neo.ReceiveAll()).Intersect([Answer, KX_GETSALARY_NOTICE, KX_REWARDITEM_NOTICE]));
        Assert.Equal((nick, sp, items), (neo.Nick, neo.Account.Sp, neo.Account.Items.Count));
        Assert.Equal(neo.Account, Server.Accounts.FindNick(nick));
        Assert.Null(Server.Accounts.FindNick("Halfway"));
        Assert.Null(Server.Accounts.Find(neo.Account.Number + 1));
        ExpectError(failsWhenSaving ? "valid JSON" : "half way");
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
        // These two get the account numbers 1 and 2.
        var nick = (await Enter("neo")).Nick;
        await Enter("unlucky");
        Restart();
        Query($"update rows set json = {damage} where kind = 'account' and number = 2");
        var damaged = Query("select json from rows where kind = 'account' and number = 2");

        Assert.Equal(nick, Server.Accounts.Find(1)!.Nick);
        Assert.Null(Server.Accounts.Find(2));
        Assert.Equal(3, (await Enter("unlucky")).Account.Number);
        Assert.Equal(damaged, Query("select json from damaged where number = 2"));
        ExpectError("account 2 can't be read", times: 1);
    }

    [Fact]
    public async Task Fields_of_another_version_are_kept()
    {
        await Enter("neo");
        Restart();
        Query("update rows set json = json_set(json, '$.Pets', 3, '$.Items[0].Paint', 'red') where kind = 'account'");

        // The account is saved again, because its country changes.
        const int country = 5;
        var neo = await Enter("neo");
        await neo.Ask(KX_PLATFORM_UPDATE_COUNTRY_CODE_REQ, KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, country);
        Assert.Equal("5", Field("$.Country"));
        Assert.Equal("3", Field("$.Pets"));
        Assert.Equal("red", Field("$.Items[0].Paint"));

        string? Field(string path) =>
            Query($"select cast(json ->> '{path}' as text) from rows where kind = 'account'");
    }

    /// <summary>They saved days in UTC. An evening in New York had the date of the next day.</summary>
    [Fact]
    public async Task Gifts_that_an_earlier_version_gave_in_the_evening_do_not_block_those_of_the_next_day()
    {
        await Enter("neo");
        var nextDay = Server.Loop.Today;
        Restart();
        var day = $$"""{"Date":"{{nextDay:O}}","HasAttended":true}""";
        Query($"update rows set json = json_set(json, '$.Events.Day', json('{day}')) where kind = 'account'");

        var neo = await Enter("neo");
        var answer = await neo.Ask(KX_ATTENDANCE_CHECK_REQ, KX_ATTENDANCE_CHECK_ACK, 1, nextDay.Month);
        answer.Read(out int result);
        Assert.Equal(0, result);
    }

    [Fact]
    public async Task A_full_disk_stops_the_server_before_it_answers()
    {
        var neo = await Enter("neo");
        await OnLoop(() =>
        {
            // The file can't grow any more, and five hundred rifles need more room.
            Server.Store.File.Run("pragma max_page_count = 1");
            Server.Lobbies[0].On(new Message(Request.Number()), (player, _) =>
            {
                Server.Transactions.Give(player.Account, [.. Enumerable.Repeat(Goods.Item(Rifle), 500)]);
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
        Assert.Equal(items, Server.Accounts.Find(neo.Account.Number)!.Items.Count);
    }

    [Fact]
    public void A_folder_that_can_not_be_used_is_reported_and_left_unchanged()
    {
        (StoreFault, string) Refusal(string folder)
        {
            var refusal = Assert.Throws<StoreException>(() => new Store(folder));
            return (refusal.Fault, refusal.Message);
        }

        const int size = 5000;
        File.WriteAllText(Database, new string('x', size));
        var (fault, message) = Refusal(Data);
        Assert.Equal(StoreFault.Damaged, fault);
        Assert.Contains("not a database", message);
        Assert.Equal(size, new FileInfo(Database).Length);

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

        const int country = 4;
        var answer = neo.Ask(KX_PLATFORM_UPDATE_COUNTRY_CODE_REQ, KX_PLATFORM_UPDATE_COUNTRY_CODE_ACK, country);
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
        Query("drop table numbers");
        Assert.Equal(3, (await Enter("stranger")).Account.Number);
        Assert.Equal(1, (await Enter("neo")).Account.Number);
    }

    /// <summary>Kills the server process again and again. KX_Kills=100 makes this a long test.</summary>
    [Fact]
    public async Task Everything_that_was_answered_is_complete_after_a_kill()
    {
        var random = new Random(1);
        // What the server has told the clients, by the names with which they signed in.
        var answered = new Dictionary<string, (int Number, string Nick, int Bought)>();
        // The cheapest item that can be rented for SP.
        var offer = Table.Read("WeaponShopList")
            .Where(r => r["PRICE_TYPE"] == "S" && r.Int("DURATION") < ItemRules.Permanent)
            .MinBy(r => r.Int("PRICE"))!;
        var key = Settings.Get("AddressKey");
        var visitors = 0;
        var kills = int.Parse(Settings.Get("Kills", "10"));
        for (var kill = 0; kill < kills; kill++)
        {
            // The same folder may be on a network drive that only some computers can lock.
            using var server = StartProcess(canLock: kill % 2 == 0);
            var firstPurchase = new TaskCompletionSource();

            // Each client signs in with new names again and again, and buys the item four times each.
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

                        firstPurchase.TrySetResult();
                    }
                }
            })).ToArray();
            await Task.WhenAny([firstPurchase.Task, .. clients]);

            // A few milliseconds later, in the middle of some request, the server dies.
            await Task.Delay(random.Next(15));
            server.Kill();
            await server.WaitForExitAsync();
            await Assert.ThrowsAnyAsync<Exception>(() => Task.WhenAll(clients));
        }

        using var store = new Store(Path.Combine(Data, "server"));
        var accounts = store.Open<Account>("account");
        Assert.InRange(answered.Count, kills, accounts.All.Count);

        // How often an account has bought the item: purchases add up to one longer rental.
        int Bought(Account account) =>
            (account.Items.Find(i => !i.IsPermanent)?.DaysLeft(DateTimeOffset.UtcNow) ?? 0) / offer.Int("DURATION");

        // Each purchase was paid for. Only one more than the answered ones can have been saved.
        Assert.All(accounts.All, a => Assert.Equal(StartingKit.Read().Sp, a.Sp + Bought(a) * offer.Int("PRICE")));
        Assert.All(answered, a =>
        {
            var kept = accounts.Find(a.Value.Number)!;
            Assert.Equal((a.Key, a.Value.Nick), (kept.Id, kept.Nick));
            Assert.InRange(Bought(kept), a.Value.Bought, a.Value.Bought + 1);
        });
    }

    Process StartProcess(bool canLock)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Ironveil.Server");
        var start = new ProcessStartInfo(program) { RedirectStandardOutput = true };
        start.Environment["KX_ServerData"] = Path.Combine(Data, "server");
        start.Environment["KX_SessionServer"] = OwnAddress.First;
        start.Environment["KX_ComputerPlayers"] = "0";
        start.Environment["DOTNET_SYSTEM_IO_DISABLEFILELOCKING"] = canLock ? "0" : "1";
        // Without locks, the server creates a file there.
        start.Environment["TMPDIR"] = Data;
        var server = Process.Start(start)!;
        Assert.Contains("listening", server.StandardOutput.ReadLine());
        return server;
    }

    /// <summary>Runs SQL in the server's file, and returns the first value of the result.</summary>
    string? Query(string sql)
    {
        using var file = new SqliteConnection($"Data Source={Database};Pooling=false");
        file.Open();
        return new SqliteCommand(sql, file).ExecuteScalar() as string;
    }
}
