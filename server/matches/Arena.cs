using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>A map as the server knows it: where players come in, what stands in the way, and where one can walk.</summary>
public sealed class Arena
{
    static readonly MapPoint[] Nowhere = [];

    public Arena(MapFile? map)
    {
        if (map is null)
            return;

        Alone = map.Points.GetValueOrDefault("Alone") ?? Alone;
        Red = map.Points.GetValueOrDefault("Red") ?? Red;
        Blue = map.Points.GetValueOrDefault("Blue") ?? Blue;
        Solids = new MapSolids(map);
        Ground = new WalkGrid(map, Solids, Alone.Concat(Red).Concat(Blue).Select(p => p.Position));
    }

    public IReadOnlyList<MapPoint> Alone { get; } = Nowhere;

    public IReadOnlyList<MapPoint> Red { get; } = Nowhere;

    public IReadOnlyList<MapPoint> Blue { get; } = Nowhere;

    public MapSolids? Solids { get; }

    public WalkGrid? Ground { get; }

    public IReadOnlyList<MapPoint> PlacesOf(eTEAMFLAG team) => team switch
    {
        eTEAMFLAG.REDTEAM => Red,
        eTEAMFLAG.BLUETEAM => Blue,
        _ => Alone,
    };
}
