using System.Diagnostics;
using System.Globalization;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>A <see cref="SimulatedPlayer"/> plays survival matches on one map, in its own process.</summary>
static class SurvivalMatches
{
    /// <summary>The prefix of the line that reports the result of a match.</summary>
    const string ResultPrefix = "survived";

    /// <summary>The result of a match for the newcomer.</summary>
    public readonly record struct Outcome(int Place, int Seconds, int Kills);

    /// <summary>Starts matches in their own process. Read the results with <see cref="End"/>.</summary>
    /// <param name="style">The command that plays a match: "fight" or "hide".</param>
    public static Process Begin(string style, MAP_INDEX map, int matches) =>
        Process.Start(new ProcessStartInfo(Environment.ProcessPath!, ["survive", style, $"{(int)map}", $"{matches}"])
        {
            RedirectStandardOutput = true,
        })!;

    /// <summary>Waits until all matches are over, and returns the results.</summary>
    public static List<Outcome> End(Process process)
    {
        var outcomes = new List<Outcome>();
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (line.Split(' ') is [ResultPrefix, var place, var seconds, var kills])
                outcomes.Add(new Outcome(Read(place), Read(seconds), Read(kills)));
        }

        process.WaitForExit();
        process.Dispose();
        return outcomes;
    }

    static int Read(string number) => int.Parse(number, CultureInfo.InvariantCulture);

    /// <summary>The entry point of that process.</summary>
    public static int Run(string[] args)
    {
        var style = args[0];
        var map = args[1];
        var matches = Read(args[2]);
        using var game = new HeadlessGame();
        MatchResult? result = null;
        game.Server.MatchEnded += (_, ended) => result = ended;
        game.Play("signin Nora");
        for (var i = 0; i < matches; i++)
        {
            game.Play($"match {(int)EGameModeType.MODETYPE_SURVIVOR} {map}");
            var start = Clock.Now;
            game.Play(style);
            var seconds = Clock.Now - start;
            while (result is null)
                game.Play("wait 0.1");

            Console.WriteLine($"{ResultPrefix} {result.Rank} {seconds:0} {result.Fighter.Kills}");
            result = null;
            // The match goes on without the player, so the next one needs a new room.
            OptionUI.ExitMatch();
        }

        return 0;
    }
}
