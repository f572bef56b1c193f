using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A named place of a map, such as a spawn point. The angles are degrees.</summary>
public readonly record struct MapPoint(Vector3 Position, float Yaw, float Pitch = 0);

/// <summary>A lamp: it shines downwards, with a full circle at an angle of 180 degrees.</summary>
readonly record struct MapLamp(Vector3 Position, Vector3 Light, float Angle, float Radius);

/// <summary>A dark blot on the ground; the strength goes from 0 to 1.</summary>
readonly record struct MapStain(Vector2 Place, float Radius, float Strength);

/// <summary>A part of space that notices who comes in: a trigger on a layer, with a component class if it has a task.</summary>
readonly record struct MapZone(string Name, Matrix4x4 Placement, Vector3 Size, string Layer, string? Class);

/// <summary>A place to look from.</summary>
readonly record struct MapView(string Name, Vector3 From, Vector3 To, float FieldOfView);

/// <summary>A solid part of a map that is of one material and lies on one layer.</summary>
readonly record struct MapBody(string Layer, Grain Material, SolidShape Shape);

/// <summary>A map as its text file describes it: solids, lamps, water and named places.</summary>
public sealed class MapFile
{
    internal MapFile(AssetFile source) => Source = source;

    public string Name => Source.Path;

    /// <summary>Named lists of places, in the order of the file.</summary>
    public IReadOnlyDictionary<string, List<MapPoint>> Points => PointLists;

    internal AssetFile Source { get; }

    internal Dictionary<string, List<MapPoint>> PointLists { get; } = [];

    internal List<MapLamp> Lamps { get; } = [];

    internal List<MapStain> Stains { get; } = [];

    internal List<MapZone> Zones { get; } = [];

    internal List<MapView> Views { get; } = [];

    internal List<MapBody> Bodies { get; } = [];

    internal Dictionary<string, Daylight> Days { get; } = [];

    /// <summary>The day that it has unless a scene chooses another.</summary>
    internal string Time { get; set; } = "";

    /// <summary>Metres up to which it is drawn even by a camera that sees less far.</summary>
    internal float Scenery { get; set; }

    /// <summary>The part that is played in. What lies outside is only looked at, and gets coarse light.</summary>
    internal Vector3 Low { get; set; } = new(-30, 0.5f, -30);

    internal Vector3 High { get; set; } = new(30, 8, 30);

    /// <summary>The ground of a wide map. The heights of its area count from there.</summary>
    internal Terrain? Terrain { get; set; }

    /// <summary>From the height 0 to the terrain below or above a point.</summary>
    internal Vector3 LiftAt(Vector3 point) => new(0, Terrain?.HeightAt(Terrain.Flat(point)) ?? 0, 0);

    /// <summary>The map of a scene, for those who do without the scene. Any thread may ask.</summary>
    public static MapFile? OfScene(string name) =>
        TemplateReader.FindScene(Assets.BuiltIn, name) is { } scene && TemplateReader.MapOfScene(scene) is { } path
            ? Assets.Load<MapFile>(path)
            : null;

    /// <summary>Whether a point lies in a zone with that component class.</summary>
    public bool IsInZone(string type, Vector3 point)
    {
        foreach (var zone in Zones)
        {
            if (zone.Class != type || !Matrix4x4.Invert(zone.Placement, out var back))
                continue;

            // A zone is placed by the middle of its bottom.
            var local = Vector3.Transform(point, back);
            if (MathF.Abs(local.X) <= zone.Size.X / 2 && MathF.Abs(local.Z) <= zone.Size.Z / 2 && local.Y >= 0 && local.Y <= zone.Size.Y)
                return true;
        }

        return false;
    }

    /// <summary>Reads all but what is only needed for drawing.</summary>
    internal static MapFile Read(AssetFile file) => new MapReader(file, isDrawn: false).Map;
}
