using System.Collections;
using System.Diagnostics;
using System.Net;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>Measures the chat, in the client, and the ranking, on the server.</summary>
static class CommunityBench
{
    static readonly string[] ChatLines =
    [
        "We are in channel 3, the room is called Friday night squad. Nimmy is the host, so be quick.",
        "gg, one more?",
        "คืนนี้เล่นเซอร์ไววัลด้วยกันไหม ตอนนี้มีสามคนแล้ว",
        "oh shit, that was close",
    ];

    public static void Chat()
    {
        const int lines = 1000;
        var filter = new WordFilter(Assets.Load<TextAsset>("InvalidText/InvalidText")!.Text);
        var slowest = ChatLines.Max(line => Median(21, () =>
        {
            for (var i = 0; i < lines; i++)
                filter.Mask(line);
        }));
        Print("chat.mask", slowest * 1000 / lines, "µs", limit: 20);

        if (CanDraw("chat"))
            WindowBench.Play(FloodChat);
    }

    /// <summary>
    /// A hundred chat lines per second for a minute, with the window open. Seconds without chat are measured in
    /// between, so that both are disturbed equally.
    /// </summary>
    static IEnumerator FloodChat(PlayerCommands player)
    {
        const int linesPerSecond = 100, turns = 12, floodSeconds = 5, quietSeconds = 1, baselineTurn = 2;
        yield return player.Start("signin Bench");
        yield return player.Start("click LobbyTopUI/defultChattingBox");
        yield return player.Start("wait 2");
        App.TargetFrameRate = 1000;
        var lobby = SceneObject.FindOne<Network_Lobby>()!;
        var busy = new List<double>();
        var quiet = new List<double>();
        var sent = 0;
        var memoryBefore = 0L;
        for (var turn = 1; turn <= turns; turn++)
        {
            var watch = Stopwatch.StartNew();
            var sentBefore = sent;
            while (watch.Elapsed.TotalSeconds < floodSeconds + quietSeconds)
            {
                var now = watch.Elapsed.TotalSeconds;
                for (; now < floodSeconds && sent - sentBefore < now * linesPerSecond; sent++)
                {
                    lobby.handlers.Handle(RoomsBench.Message(KX_CHATINCHANNELALL_ACK, p =>
                    {
                        p.Write((byte)0); // kind of line
                        p.Write($"Player{sent % 300}");
                        p.Write($"{sent} {ChatLines[sent % ChatLines.Length]}");
                    }));
                }

                yield return null;
                (now < floodSeconds ? busy : quiet).Add(watch.Elapsed.TotalSeconds - now);
            }

            if (turn == baselineTurn)
                memoryBefore = GC.GetTotalMemory(forceFullCollection: true);
        }

        Print("chat.flood/quiet", Median(busy) / Median(quiet), "x", limit: 1.3);
        Print("chat.quiet", Median(quiet) * 1000, "ms");
        Print("chat.growth", (GC.GetTotalMemory(forceFullCollection: true) - memoryBefore) / 1e6, "MB", limit: 2);
    }

    /// <summary>The time from the request to the answer for the slowest type of ranking, with 5,000 accounts.</summary>
    public static void Ranking()
    {
        const int accounts = 5000;
        var folder = Directory.CreateTempSubdirectory("ironveil-ranking").FullName;
        var address = IPAddress.Parse(OwnAddress.First);
        using (var server = new LocalServer(new ServerOptions
        {
            Address = address,
            GameServers = [address],
            AddressKey = Settings.Get("AddressKey"),
            Folder = folder,
        }))
        {
            var random = new Random(7);
            server.Loop.Do(() =>
            {
                for (var i = 0; i < accounts; i++)
                {
                    var career = new Career
                    {
                        Points = random.Next(900000),
                        Wins = random.Next(3000),
                        Kills = random.Next(40000),
                        Deaths = random.Next(30000),
                    };
                    server.Accounts.Add(new Account { Id = $"player{i}", Nick = $"Player{i}", Career = career });
                }
            }).GetAwaiter().GetResult();

            using var client = RawClient.LogIn(OwnAddress.First, "bench", server.Options.AddressKey).Result;
            void Ask(RankingKind kind) =>
                client.Ask(KX_PLATFORM_RANKING_LIST_REQ, KX_PLATFORM_RANKING_LIST_ACK, p => p.Write((int)kind)).Wait();

            Print("ranking", Enum.GetValues<RankingKind>().Max(kind => Median(101, () => Ask(kind))), "ms", limit: 5);
        }

        Directory.Delete(folder, recursive: true);
    }
}
