using Ironveil.Server;

namespace Ironveil.Tools;

static class TeamBalanceBench
{
    /// <summary>
    /// A <see cref="SimulatedPlayer"/> plays team deathmatches in one room. However well it plays, the server should
    /// make the teams so even that it wins about half of them.
    /// </summary>
    /// <param name="style">The command that plays a match.</param>
    public static void Run(string name, string style)
    {
        const double fairShare = 50, maxDeviation = 10;
        MAP_INDEX[] maps =
        [
            MAP_INDEX.MAP_REPAIRCENTER, MAP_INDEX.MAP_CLASSICDESERTCAMP, MAP_INDEX.MAP_CLASSICSHANGHAI,
            MAP_INDEX.MAP_NERVEGAS, MAP_INDEX.MAP_WAREHOUSE, MAP_INDEX.MAP_CARGOSHIP, MAP_INDEX.MAP_MISSILE,
            MAP_INDEX.MAP_VENEZIA, MAP_INDEX.MAP_DESERTCAMP, MAP_INDEX.MAP_TOY,
        ];
        using var game = new HeadlessGame();
        var results = new List<MatchResult>();
        game.Server.MatchEnded += (_, result) => results.Add(result);
        game.Play("signin Nora");
        var eachTwice = maps.Concat(maps);
        foreach (var map in eachTwice)
        {
            game.Play($"match {(int)EGameModeType.MODETYPE_TEAMSLAYER} {(int)map}");
            game.Play(style);
            game.Play("click ResultUI/OnClick_Exit");
            game.Play("wait Lobby_EnterRoomUI");
            Repair(game, results[^1].Fighter.Player.Account);
        }

        var wins = 100.0 * results.Count(r => r.Outcome == eResultType.Win) / results.Count;
        Print($"{name}.wins", wins, "%");
        Print($"{name}.wins.off", Math.Abs(wins - fairShare), "%", maxDeviation);
        var kills = results.Sum(r => r.Fighter.Kills);
        var deaths = results.Sum(r => r.Fighter.Deaths);
        Print($"{name}.kills/deaths", (double)kills / deaths, "x");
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
