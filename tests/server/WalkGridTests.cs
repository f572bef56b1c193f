using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The paths that bots find on a map.</summary>
public class WalkGridTests : EngineFixture
{
    static WalkGrid Walk(MapFile map, params Vector3[] starts) => new(map, new MapSolids(map), starts);

    /// <summary>A map with a floor of 20 by 20 metres, and more lines.</summary>
    MapFile Read(string lines)
    {
        var folder = Directory.CreateDirectory(Path.Combine(Data, "maps")).FullName;
        File.WriteAllText(Path.Combine(folder, "Test.map"),
            "color stone B0B0B0 concrete\npaint stone\nbox 0 -1 0 20 1 20\n" + lines);
        return new AssetSource(folder).Load<MapFile>("Test")!;
    }

    /// <summary>
    /// The lines give the place and the size of an obstacle in the middle: x, height above the floor, z, width, height
    /// and length. The path leads from one side to the other.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("box 0 0 0  .5 2 20", false)] // a wall
    [InlineData("box 0 0 0  4 2 20", false)] // a thick wall
    [InlineData("box 0 0 0  .5 2 14", true)] // a wall that leaves room at the ends
    [InlineData("box 0 0 0  .5 .3 20", true)] // a step
    [InlineData("box 0 1.5 0  2 .5 20", false)] // a ceiling that is too low
    [InlineData("box 0 2.2 0  2 .5 20", true)] // a ceiling that is high enough
    [InlineData("zone Pond  0 -.2 0  2 1 20  class=Sea_Dead", false)] // deadly water
    public void Paths_lead_around_obstacles(string lines, bool isOpen)
    {
        var from = new Vector3(-5, 0, 0);
        var to = new Vector3(5, 0, 0);
        var path = Walk(Read(lines), from, to).FindPath(from, to);
        Assert.Empty(Errors);
        Assert.Equal(isOpen, path.Count > 0);
        if (isOpen)
            Assert.Equal((from, to), (path[0] with { Y = 0 }, path[^1] with { Y = 0 }));
    }

    [Fact]
    public void Every_spawn_point_can_be_reached_in_every_scene()
    {
        // Every map has 16 points for matches without teams, and 8 for each team.
        const int fewestStarts = 16 + 8 + 8;
        var scenes = Enum.GetValues<eSceneType>()
            .Where(s => s is >= eSceneType.ffa_Desert and <= eSceneType.survivor_island);
        foreach (var map in scenes.Select(s => MapFile.OfScene(s.ToString())!).Distinct())
        {
            var starts = map.Points
                .Where(p => p.Key is "Alone" or "Red" or "Blue")
                .SelectMany(p => p.Value)
                .Select(p => p.Position)
                .ToArray();
            Assert.True(starts.Length >= fewestStarts);
            var grid = Walk(map, starts);
            Assert.All(starts, start => Assert.NotEmpty(grid.FindPath(start, starts[0])));
        }
    }
}
