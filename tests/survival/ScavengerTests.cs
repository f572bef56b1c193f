/*
 * Plays a whole survival match on each survival map, with one person among computer players. The
 * test joins a match, sets its map and lets the person die, then moves the server's clock in small
 * steps until the match stops, and checks the places, guns and kills.
 */
using Ironveil.Server;
using Xunit.Abstractions;

namespace Ironveil.Tests;

public class ScavengerTests : ServerFixture
{
    readonly ITestOutputHelper output;

    public ScavengerTests(ITestOutputHelper output) => (this.output, Crowd) = (output, 12);

    public static TheoryData<MAP_INDEX> Maps => [.. RoomRules.SurvivalMaps];

    /// <summary>The one person dies at once, and only looks on.</summary>
    [Theory]
    [MemberData(nameof(Maps))]
    public async Task Computer_players_arm_themselves_and_fight_until_one_is_left(MAP_INDEX map)
    {
        var watcher = await Enter("neo");
        Task reading = Task.CompletedTask;
        // The loop only starts the reading. Waiting happens outside, so the loop isn't held up by
        // it.
        await OnLoop(() => reading = Server.Arenas.Get((byte)map));
        await reading;
        await watcher.Send(108);
        (await watcher.Hear(31002)).Read(out ushort number);
        var room = Server.Lobbies[0].FindPlayer(watcher.Id)!.Seat!.Room;
        await OnLoop(() => room.Settings.Map = (byte)map);
        await Pass(10, watcher.LoadMatch(number));
        await watcher.Hear(507);
        var match = room.Match!;
        watcher.Shoot(719, watcher.Id, watcher.Id, 100, "");
        await watcher.Hear(627);

        var start = Server.Loop.Now;
        while (match.IsRunning)
        {
            // The limit is on the server's clock, so steps of 0.2 seconds allow about 3000 rounds.
            Assert.True(Server.Loop.Now < start.AddMinutes(10), "it does not end");
            Leap(0.2);
            // This empty turn makes the test wait for the loop between leaps.
            await OnLoop(() => { });
        }

        var all = match.Players.ToList();
        var (armed, kills) = (all.Count(f => ((SurvivalRules)match.Rules).Of(f)!.Guns[0].Kind is not null), all.Sum(f => f.Kills));
        output.WriteLine($"{map}: {(Server.Loop.Now - start).TotalSeconds:0} s, {armed} armed, {kills} kills");
        // A shared or missing place fails here.
        Assert.Equal(Enumerable.Range(1, 16), all.Select(f => f.Result!.Place).Order());
        Assert.InRange(armed, 10, 15);
        // They don't leave it to the zone.
        Assert.InRange(kills, 6, 15);
    }
}
