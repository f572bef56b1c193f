/*
 * Starts the game as a child process several times and reports the shortest time until it answers
 * that the title is showing. Commands go in through its standard input, and answers come back
 * through its standard output.
 */
using System.Diagnostics;

namespace Ironveil.Tools;

static class StartBench
{
    /// <summary>
    /// The time from starting the process to the title on the screen. The first run only fills the disk cache.
    /// </summary>
    public static void Run()
    {
        const int runs = 3;
        const double limit = 1.5;
        Print("start.title", Enumerable.Range(0, runs).Min(_ => SecondsToTitle()), "s", limit);
    }

    static double SecondsToTitle()
    {
        // A new folder for each run keeps data saved by one start from affecting the next.
        var data = Directory.CreateTempSubdirectory("ironveil").FullName;
        var info = new ProcessStartInfo(Environment.ProcessPath!, ["player"])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        info.Environment["KX_Data"] = data;
        info.Environment["KX_ServerData"] = data;
        var watch = Stopwatch.StartNew();
        using var game = Process.Start(info)!;
        game.StandardInput.WriteLine("wait TitleUI");
        string? line;
        do
            line = game.StandardOutput.ReadLine();
        while (line is not null && !line.StartsWith(DrivenGame.Answer, StringComparison.Ordinal));

        var seconds = watch.Elapsed.TotalSeconds;
        game.StandardInput.Close();
        // The game has to be gone before its data folder is deleted, since it may still have files
        // open there.
        game.WaitForExit();
        Directory.Delete(data, true);
        return seconds;
    }
}
