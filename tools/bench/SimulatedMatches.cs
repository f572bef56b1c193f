using System.Diagnostics;
using System.Globalization;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>
/// A <see cref="SimulatedPlayer"/> with a new account plays matches, one after another, in its own process.
/// </summary>
static class SimulatedMatches
{
    /// <summary>The prefix of the line that reports the result of a match.</summary>
    const string ResultPrefix = "played";

    /// <summary>The result of a match for the player.</summary>
    /// <param name="Sp">The SP that the match has paid.</param>
    /// <param name="Keys">The supply keys that the match has paid.</param>
    public readonly record struct Outcome(
        bool IsWin, int Place, int Seconds, int Kills, int Deaths, int Sp, int Keys);

    /// <summary>Starts matches in their own process. Read the results with <see cref="End"/>.</summary>
    /// <param name="style">The command that plays a match, such as "fight" or "hide".</param>
    /// <param name="maps">The map of each match.</param>
    public static Process Begin(string style, EGameModeType mode, IEnumerable<MAP_INDEX> maps)
    {
        string[] arguments = ["simulate", style, $"{(int)mode}", .. maps.Select(map => $"{(int)map}")];
        return Process.Start(new ProcessStartInfo(Environment.ProcessPath!, arguments)
        {
            RedirectStandardOutput = true,
        })!;
    }

    /// <summary>Waits until all matches are over, and returns the results.</summary>
    public static List<Outcome> End(Process process)
    {
        var outcomes = new List<Outcome>();
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (line.Split(' ') is [ResultPrefix, var isWin, .. { Length: 6 } numbers])
            {
                var values = Array.ConvertAll(numbers, Read);
                outcomes.Add(new Outcome(bool.Parse(isWin), Place: values[0], Seconds: values[1], Kills: values[2],
                    Deaths: values[3], Sp: values[4], Keys: values[5]));
            }
        }

        process.WaitForExit();
        HasFailed |= process.ExitCode != 0;
        process.Dispose();
        return outcomes;
    }

    /// <summary>
    /// What a player earns per minute, in SP. A match also takes time before and after it. A supply key counts as half
    /// of what the average prize of the supply box costs in the shop.
    /// </summary>
    public static double SpPerMinute(List<Outcome> outcomes)
    {
        const double keyValue = 300, breakSeconds = 60;
        return outcomes.Sum(o => o.Sp + o.Keys * keyValue) / outcomes.Sum(o => (o.Seconds + breakSeconds) / 60);
    }

    static int Read(string number) => int.Parse(number, CultureInfo.InvariantCulture);

    /// <summary>The entry point of that process.</summary>
    public static int Run(string[] args)
    {
        var style = args[0];
        var mode = (EGameModeType)Read(args[1]);
        using var game = new HeadlessGame();
        MatchResult? result = null;
        game.Server.MatchEnded += (_, ended) => result = ended;
        game.Play("signin Nora");
        foreach (var map in args[2..])
        {
            game.Play($"match {(int)mode} {map}");
            var start = Clock.Now;
            game.Play(style);
            var seconds = Clock.Now - start;
            while (result?.Paid is null)
                game.Play("wait 0.1");

            var (kills, deaths) = (result.Fighter.Kills, result.Fighter.Deaths);
            var isWin = result.Outcome == eResultType.Win;
            Console.WriteLine($"{ResultPrefix} {isWin} {result.Rank} {seconds:0} {kills} {deaths} "
                + $"{result.Paid.Value.Sp} {result.Keys}");
            Leave(game, mode);
            Repair(game, result.Fighter.Player.Account);
            result = null;
        }

        return 0;
    }

    static void Leave(HeadlessGame game, EGameModeType mode)
    {
        if (mode == EGameModeType.MODETYPE_SURVIVOR)
        {
            // The match goes on without the player, so the next one needs a new room.
            OptionUI.ExitMatch();
            return;
        }

        game.Play("click ResultUI/OnClick_Exit");
        game.Play("wait Lobby_EnterRoomUI");
    }

    /// <summary>A gun lasts ten matches, and with a broken one the player can't start another.</summary>
    static void Repair(HeadlessGame game, Account account)
    {
        game.Server.Loop.Do(() => account.Items.ForEach(item => item.Condition = ItemRules.FullDurability)).Wait();
        var items = UserInfo.instance.myStats.lobbyuserData.kx_item;
        foreach (var (serial, item) in items.ToList())
            items[serial] = item with { duration = ItemRules.FullDurability };
    }
}
