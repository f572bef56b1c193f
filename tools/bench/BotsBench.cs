using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Ironveil.Tools;

static class BotsBench
{
    /// <summary>A hundred bots join matches while a player keeps requesting the account's balance.</summary>
    public static void Run()
    {
        using var server = new ServerProcess();
        using var player = RawClient.LogIn(ServerProcess.Address, "player", Settings.Get("AddressKey")).Result;
        var program = Path.Combine(AppContext.BaseDirectory, "Ironveil.LoadTest");
        string[] arguments = ["100", "DummyTest", ServerProcess.Address, "--until-arrived"];
        using var bots = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true })!;
        var output = bots.StandardOutput.ReadToEndAsync();
        var answerTimes = new List<double>();
        for (; !output.IsCompleted; Thread.Sleep(20))
        {
            var start = Stopwatch.GetTimestamp();
            player.Ask(KX_CHECKBALANCE_REQ, KX_CHECKBALANCE_ACK).Wait();
            answerTimes.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        var summary = Regex.Match(output.Result,
            @"(\d+) of 100 bots .* after (\S+) s; the largest uses (\d+) MB").Groups;
        Print("bots.missing", 100 - int.Parse(summary[1].Value), "bots", limit: 0);
        Print("bots", double.Parse(summary[2].Value), "s", limit: 60);
        Print("bots.memory", int.Parse(summary[3].Value), "MB", limit: 100);
        var percentile99 = answerTimes.Order().ElementAt(answerTimes.Count * 99 / 100);
        Print("bots.answer", percentile99, "ms", limit: 20);
    }
}
