using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A named place of a map, such as a spawn point. The angle is its yaw in degrees.</summary>
public readonly record struct MapPoint(Vector3 Position, float Yaw);

/// <summary>A map as its text file describes it: solids, lamps, water and named places.</summary>
public sealed class MapFile
{
    MapFile(string name) => Name = name;

    public string Name { get; }

    /// <summary>Named lists of places, in the order of the file.</summary>
    public IReadOnlyDictionary<string, List<MapPoint>> Points { get; } = new Dictionary<string, List<MapPoint>>();

    internal static MapFile Read(AssetFile file) => new(file.Path);
}
