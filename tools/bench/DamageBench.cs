namespace Ironveil.Tools;

static class DamageBench
{
    const int DamagedCount = 1_000_000;

    /// <summary>
    /// The runtime still compiles code and enlarges its heap during these frames, so memory is only compared after
    /// them.
    /// </summary>
    const int WarmUpCount = DamagedCount / 2;

    /// <summary>
    /// A million damaged frames for the server, as many for the client, and as many datagrams for both: how long
    /// handling them takes, and how much memory remains in use.
    /// </summary>
    public static void Run()
    {
        using (var server = new ServerProcess())
        {
            var key = Settings.Get("AddressKey");
            void Send(int count) => Fuzzer.FuzzServer(ServerProcess.Address, key, count).GetAwaiter().GetResult();
            Compare("damage-server", Send, () => server.Memory);
            using var player = RawClient.LogIn(ServerProcess.Address, "after", key).GetAwaiter().GetResult();
            var (match, id) = RawMatchClient.Play(player).GetAwaiter().GetResult();
            Compare("damage-match", count => Fuzzer.FuzzMatch(match, id, count), () => server.Memory);
            // The match still answers.
            match.Send(NG_PLAY_LATENCY_REQ, p => p.Write(id));
            match.Receive(NG_PLAY_LATENCY_ACK).Wait();
            match.Dispose();
        }

        Compare("damage-client", count => Fuzzer.FuzzSession(count), OwnMemory);
        Compare("damage-datagrams", count => Fuzzer.FuzzDatagramSession(count), OwnMemory);
    }

    static void Compare(string name, Action<int> flood, Func<double> memory)
    {
        flood(WarmUpCount);
        var before = memory();
        Print(name, Time(() => flood(DamagedCount)) / 1000, "s", limit: 60);
        // A leak of 30 bytes per frame or datagram reaches this limit.
        Print(name + "-growth", memory() - before, "MB", limit: 30);
    }

    static double OwnMemory() => GC.GetTotalMemory(forceFullCollection: true) / 1e6;
}
