namespace Ironveil.Tests;

/// <summary>The files that keep the warnings and errors of the last runs.</summary>
public class LogFileTests : EngineFixture
{
    string[] Files => Directory.Exists(Logs) ? [.. Directory.GetFiles(Logs).Order(StringComparer.Ordinal)] : [];

    string Logs => Path.Combine(Data, "logs");

    /// <summary>Does something while a log file is open, as during one run of the game.</summary>
    void Run(Action action)
    {
        using var file = new LogFile(Logs, "game");
        action();
    }

    [Fact]
    public void The_last_three_runs_with_something_to_report_leave_a_file()
    {
        var clock = new ManualClock();
        Dates.Source = clock;
        Run(() => Log.Info("all is well"));
        Assert.Empty(Files);

        for (var run = 1; run <= 5; run++)
        {
            Run(() =>
            {
                Log.Warning($"warning {run}");
                Log.Error(new InvalidOperationException($"fault {run}"), "a handler");
                Assert.Contains($"fault {run}", File.ReadAllText(Files[^1]));
            });
            clock.Added += TimeSpan.FromMinutes(1);
            Run(() => Log.Info("all is well"));
        }

        ExpectError("fault", times: 5);
        // The first line of a file is about the machine. The second one ends with the warning.
        var warnings = Files.Select(file => File.ReadLines(file).ElementAt(1)[^"warning 1".Length..]);
        Assert.Equal(["warning 3", "warning 4", "warning 5"], warnings);
    }

    [Fact]
    public void An_error_in_every_frame_does_not_fill_the_disk()
    {
        Run(() =>
        {
            // Three megabytes.
            for (var frame = 0; frame < 3000; frame++)
                Log.Error(new string('x', 1000));
        });
        ExpectError("xxx");
        const int limit = 1_000_000;
        Assert.InRange(new FileInfo(Assert.Single(Files)).Length, limit, limit + 100_000);
    }

    [Fact]
    public void A_log_folder_that_cannot_be_written_causes_no_error()
    {
        File.WriteAllText(Logs, "a file is in the way");
        Run(() => Log.Warning("nobody reads this"));
    }
}
