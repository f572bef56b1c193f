using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The server's view of a map: spawn points, obstacles and where players can walk.</summary>
public sealed class Arena
{
    /// <summary>The class of zones with deadly water in the map files.</summary>
    const string DeadlyWater = "Sea_Dead";

    static readonly MapPoint[] NoPoints = [];

    /// <summary>
    /// Half the size of the target at a bomb site. It is a little wider than in content/Mission, because bots may
    /// walk right past its side.
    /// </summary>
    static readonly Vector3 HalfTargetSize = new(0.8f, 0.94f, 0.8f);

    readonly MapFile? file;

    /// <param name="hasTargets">The bomb sites have their targets, which block movement, sight and grenades.</param>
    public Arena(MapFile? map, bool hasTargets = false)
    {
        file = map;
        if (map is null)
            return;

        Alone = map.Points.GetValueOrDefault("Alone") ?? Alone;
        Red = map.Points.GetValueOrDefault("Red") ?? Red;
        Blue = map.Points.GetValueOrDefault("Blue") ?? Blue;
        Survivors = map.Points.GetValueOrDefault("Survivor") ?? Survivors;
        Items = map.Points.GetValueOrDefault("Item") ?? Items;
        Cars = map.Points.GetValueOrDefault("Car") ?? Cars;
        var targets = (hasTargets ? MapMissions.PlacesOf(eMISSIONMODE.BLASTING, map) : null) ?? NoPoints;
        Solids = new MapSolids(map, targets.Select(BoxOfTarget));
        Ground = new WalkGrid(map, Solids, Alone.Concat(Red).Concat(Blue).Concat(Survivors).Select(p => p.Position));
    }

    public IReadOnlyList<MapPoint> Alone { get; } = NoPoints;

    public IReadOnlyList<MapPoint> Red { get; } = NoPoints;

    public IReadOnlyList<MapPoint> Blue { get; } = NoPoints;

    /// <summary>The spawn points of players, pick-ups and vehicles in a survival match.</summary>
    public IReadOnlyList<MapPoint> Survivors { get; } = NoPoints;

    public IReadOnlyList<MapPoint> Items { get; } = NoPoints;

    public IReadOnlyList<MapPoint> Cars { get; } = NoPoints;

    public MapSolids? Solids { get; }

    public WalkGrid? Ground { get; }

    public IReadOnlyList<MapPoint> SpawnPointsOf(eTEAMFLAG team) => team switch
    {
        eTEAMFLAG.REDTEAM => Red,
        eTEAMFLAG.BLUETEAM => Blue,
        _ => Alone,
    };

    /// <summary>Returns null if the map has no points for the mission.</summary>
    public Vector3[]? PlacesOf(eMISSIONMODE mission) =>
        MapMissions.PlacesOf(mission, file)?.Select(p => p.Position).ToArray();

    /// <summary>Returns whether a point is in deadly water.</summary>
    public bool IsDeadly(Vector3 point) => file is not null && IsDeadly(file, point);

    /// <inheritdoc cref="IsDeadly(Vector3)"/>
    public static bool IsDeadly(MapFile map, Vector3 point) => map.IsInZone(DeadlyWater, point);

    /// <summary>Where a dropped object comes to rest, or null if nobody could pick it up there.</summary>
    public Vector3? FloorBelow(Vector3 point)
    {
        const float maxDepth = 50;
        if (Solids is null || !Solids.Ray(point + Vector3.UnitY, -Vector3.UnitY, maxDepth, out var floor, out _))
            return null;

        return IsDeadly(floor + Vector3.UnitY * 0.1f) ? null : floor;
    }

    static (Vector3 Centre, Quaternion Rotation, Vector3 HalfSize) BoxOfTarget(MapPoint target)
    {
        var centre = target.Position + Vector3.UnitY * HalfTargetSize.Y;
        var rotation = Angles.ToRotation(new Vector3(0, target.Yaw, 0));
        return (centre, rotation, HalfTargetSize);
    }
}
