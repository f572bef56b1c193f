/*
 * Starts a local server and a separate load-test process with 100 bots, and measures how quickly
 * one logged-in player is answered meanwhile. The end of the process's output ends the measuring,
 * and the summary in that output supplies the other three values.
 */
using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Ironveil.Tools;

static partial class Bench
{
    /// <summary>A hundred bots go into matches, while a player keeps asking for his balance.</summary>
    static void Bots()
    {
        var folder = Directory.CreateTempSubdirectory("ironveil-bots").FullName;
        Environment.SetEnvironmentVariable("KX_SessionServer", OwnAddress.First);
        Log.Threshold = LogLevel.Warning;
        using (var server = new Server.LocalServer(Server.ServerOptions.FromSettings() with { Folder = folder }))
        using (var player = Wire.LogIn(OwnAddress.First, "player", server.Options.AddressKey).Result)
        {
            var program = Path.Combine(AppContext.BaseDirectory, "Ironveil.LoadTest");
            using var bots = Process.Start(new ProcessStartInfo(program, ["100", "DummyTest", OwnAddress.First, "--until-arrived"]) { RedirectStandardOutput = true })!;
            var output = bots.StandardOutput.ReadToEndAsync();
            var waits = new List<double>();
            for (; !output.IsCompleted; Thread.Sleep(20))
            {
                var asked = Stopwatch.GetTimestamp();
                player.Ask(1214, 1215).Wait();
                waits.Add(Stopwatch.GetElapsedTime(asked).TotalMilliseconds);
            }

            // The groups are the bots that arrived, the seconds and the megabytes. Without such a
            // line the parsing below throws.
            var summary = Regex.Match(output.Result, @"(\d+) of 100 bots .* after (\S+) s; the largest takes (\d+) MB").Groups;
            Print("bots.missing", 100 - int.Parse(summary[1].Value), "bots", 0);
            Print("bots", double.Parse(summary[2].Value), "s", 60);
            Print("bots.memory", int.Parse(summary[3].Value), "MB", 100);
            // The 99th percentile: of 500 sorted waits it takes index 495 and so ignores the 4
            // longest. With 100 waits or fewer it is the longest one.
            Print("bots.answer", waits.Order().ElementAt(waits.Count * 99 / 100), "ms", 20);
        }

        Directory.Delete(folder, recursive: true);
    }
}
