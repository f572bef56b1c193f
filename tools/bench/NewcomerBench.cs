namespace Ironveil.Tools;

static class NewcomerBench
{
    /// <summary>
    /// A <see cref="Newcomer"/> plays team deathmatches. This measures how strong the bots are for a beginner, who
    /// should win about half of the matches and have as many kills as deaths.
    /// </summary>
    public static void Run()
    {
        byte[] maps = [57, 59, 60, 18, 49, 58, 2, 9];
        using var game = new HeadlessGame();
        var (wins, kills, deaths) = (0, 0, 0);
        game.Server.MatchEnded += (_, result) =>
            (wins, kills, deaths) = (wins + (result.Outcome == eResultType.Win ? 1 : 0), kills + result.Part.Kills, deaths + result.Part.Deaths);
        game.Play("signin Nora");
        foreach (var map in maps)
        {
            game.Play($"match 9 {map} 150");
            game.Play("fight");
            game.Play("click ResultUI/OnClick_Exit");
            game.Play("wait Lobby_EnterRoomUI");
        }

        Print("newcomer.wins", wins, $"of {maps.Length}");
        Print("newcomer.kills/deaths", (double)kills / deaths, "x");
    }
}
