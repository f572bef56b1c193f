using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A named place on a map, such as a spawn point. Angles are in degrees.</summary>
public readonly record struct MapPoint(Vector3 Position, float Yaw, float Pitch = 0);

/// <summary>A lamp that shines downwards in a cone.</summary>
/// <param name="Angle">The full angle of the cone in degrees. At 180, the lamp lights everything below it.</param>
/// <param name="Radius">The size of the lamp itself. A larger one has softer shadows.</param>
readonly record struct MapLamp(Vector3 Position, Vector3 Light, float Angle, float Radius);

/// <summary>A dark stain on the ground. The strength goes from 0 to 1.</summary>
readonly record struct MapStain(Vector2 Position, float Radius, float Strength);

/// <summary>A trigger zone on a layer. It can have a component class that reacts to whatever enters.</summary>
readonly record struct MapZone(string Name, Matrix4x4 Placement, Vector3 Size, string Layer, string? Class);

/// <summary>A camera position with its target.</summary>
readonly record struct MapView(string Name, Vector3 From, Vector3 To, float FieldOfView);

/// <summary>A solid part of a map with a single material and layer.</summary>
readonly record struct MapBody(string Layer, Grain Material, SolidShape Shape);

/// <summary>A map as described by its text file: solids, lamps, water and named places.</summary>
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

    /// <summary>The time of day, unless the scene sets another.</summary>
    internal string Time { get; set; } = "";

    /// <summary>
    /// The minimum distance in metres up to which the map is drawn, even by cameras with a shorter view distance.
    /// </summary>
    internal float Scenery { get; set; }

    /// <summary>
    /// The low corner of the playing area. Everything outside is only scenery and gets less detailed light.
    /// </summary>
    internal Vector3 Low { get; set; } = new(-30, 0.5f, -30);

    /// <summary>The high corner of the playing area.</summary>
    internal Vector3 High { get; set; } = new(30, 8, 30);

    /// <summary>The ground of a large map. Heights within its area are relative to it.</summary>
    internal Terrain? Terrain { get; set; }

    /// <summary>The offset from height 0 to the terrain at a point.</summary>
    internal Vector3 GroundOffsetAt(Vector3 point) => new(0, Terrain?.HeightAt(Terrain.Flat(point)) ?? 0, 0);

    /// <summary>The map of a scene, read without loading the scene. Safe to call from any thread.</summary>
    public static MapFile? OfScene(string name) =>
        TemplateReader.FindScene(Assets.BuiltIn, name) is { } scene && TemplateReader.MapOfScene(scene) is { } path
            ? Assets.Load<MapFile>(path)
            : null;

    /// <summary>Whether a point is in a zone with that component class.</summary>
    public bool IsInZone(string type, Vector3 point)
    {
        foreach (var zone in Zones)
        {
            if (zone.Class != type || !Matrix4x4.Invert(zone.Placement, out var inverse))
                continue;

            // The position of a zone is the centre of its bottom.
            var local = Vector3.Transform(point, inverse);
            if (MathF.Abs(local.X) <= zone.Size.X / 2 && MathF.Abs(local.Z) <= zone.Size.Z / 2 && local.Y >= 0
                && local.Y <= zone.Size.Y)
                return true;
        }

        return false;
    }

    /// <summary>Reads the map without anything that is only needed for drawing.</summary>
    internal static MapFile Read(AssetFile file) => new MapReader(file, isDrawn: false).Map;
}
