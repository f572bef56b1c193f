using System.Globalization;
using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Reads a map from a file. It knows the commands of <see cref="SolidReader"/>, and these.
/// <code>
/// color NAME RRGGBB ... [layer=]                            the layer of everything with this material
/// solid on|off         shadow on|off                        whether the next solids can be collided with, and whether
///                                                           they cast shadows
/// roof on|off                                               whether they are left out of the view from above
/// foliage on|off                                            whether a camera that is close sees through them
/// grass on|off                                              whether they are small plants, which the player can turn off
/// vary SHARE           dirt WIDTH          fine SHARE       random brightness; a dark line along edges; the detail of
///                                                           their lighting
/// wall X X Z HEIGHT THICKNESS | FROM TO LOW HIGH | ...      a wall along x with openings
/// earth X Z  X Z  BUMP [nx=] [nz=] [height=FUNCTION]        uneven ground between two corners
/// terrain X Z  X Z  STEP FUNCTION [steep=COLOUR]            the ground of a large map; defines the functions ground,
///                                                           slope and free
/// level X Y Z  WIDTH DEPTH [blend=]                         a level area on it, placed by its centre
/// road WIDTH  X,Z X,Z ... [dashes=COLOUR]                   a road on it
/// tint COLOUR FUNCTION                                      colours it where the function is above 0, fully from 1 on
/// letters X Y Z  HEIGHT TEXT                                painted capitals and digits, facing the back; _ is a space
/// area X Y Z  X Y Z                                         the playable area
/// scenery METRES                                            the distance to which the map is drawn, whatever the
///                                                           camera's own limit
/// day NAME [toSun=] [sun=] [zenith=] ... [dark]             a time of day
/// time NAME                                                 the time of day on this map
/// lamp X Y Z  RED GREEN BLUE [angle=] [radius=]             shines downwards
/// stain X Z RADIUS STRENGTH                                 a dark stain on the ground
/// water X Y Z WIDTH DEPTH                                   placed by its centre
/// point LIST X Y Z [YAW [PITCH]]                            adds a point to a named list
/// view NAME  X Y Z  X Y Z  ANGLE [list=]                    a named view from one point to another; can also be added
///                                                           to a list of points
/// zone NAME  X Y Z  WIDTH HEIGHT DEPTH  [layer=] [class=]   notices everybody who enters it
/// </code>
/// </summary>
sealed partial class MapReader : SolidReader
{
    /// <param name="isDrawn">Whether to build the solids for drawing instead of their collision shapes.</param>
    public MapReader(AssetFile file, bool isDrawn)
        : base(file, new Solids { IsDrawn = isDrawn, InNear = isDrawn, Bodies = isDrawn ? null : [] })
    {
        Map = new MapFile(file);
        Build();
        FinishTerrain();
        foreach (var ((layer, material), body) in Solids.Bodies ?? [])
            Map.Bodies.Add(new MapBody(layer, material, body.Build()));
    }

    public MapFile Map { get; }

    public Solids Drawn => Solids;

    /// <summary>The triangles of the water. They get light like all others, but are drawn separately.</summary>
    public List<int> WaterTriangles { get; } = [];

    protected override Surface ReadSurface(TextLine line) =>
        base.ReadSurface(line) with { Layer = line.Option("layer") ?? "Default" };

    protected override void Build(TextLine line)
    {
        // The solids of earlier lines are already in the collision shapes.
        if (!Solids.IsDrawn)
            Solids.ClearDrawing();

        switch (line.Word)
        {
            case "solid":
                Solids.IsSolid = IsOn(line);
                break;
            case "shadow":
                Solids.StopsLight = IsOn(line);
                break;
            case "roof":
                Solids.IsRoof = IsOn(line);
                break;
            case "foliage":
                Solids.IsFoliage = IsOn(line);
                break;
            case "grass":
                Solids.IsGrass = IsOn(line);
                break;
            case "letters":
                AddLetters(line);
                break;
            case "vary":
                Solids.Variation = line.Number(1);
                break;
            case "dirt":
                Solids.Dirt = line.Number(1);
                break;
            case "fine":
                Solids.ChartDensity = line.Number(1);
                break;
            case "wall":
                BuildWall(line);
                break;
            case "earth":
                BuildEarth(line);
                break;
            case "terrain":
                BeginTerrain(line);
                break;
            case "level":
                Level(line);
                break;
            case "road":
                AddRoad(line);
                break;
            case "tint":
                Tint(line);
                break;
            case "area":
                Map.Low = line.Point(1);
                Map.High = line.Point(4);
                break;
            case "scenery":
                Map.Scenery = line.Number(1);
                break;
            case "day":
                Map.Days[line.Text(1)] = ReadDay(line);
                break;
            case "time":
                Map.Time = Map.Days.ContainsKey(line.Text(1))
                    ? line.Text(1)
                    : throw new FormatException($"unknown day {line.Text(1)}");
                break;
            case "lamp":
                Map.Lamps.Add(new MapLamp(ToWorld(line.Point(1)), line.Point(4), line.Option("angle", 180),
                    line.Option("radius", 0.25f)));
                break;
            case "stain":
                var spot = ToWorld(new Vector3(line.Number(1), 0, line.Number(2)));
                Map.Stains.Add(new MapStain(new Vector2(spot.X, spot.Z), line.Number(3), line.Number(4)));
                break;
            case "water":
                AddWater(line.Point(1), line.Number(4) / 2, line.Number(5) / 2);
                break;
            case "point":
                var forward = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, line.Number(5, 0), 0)));
                AddPoint(line.Name(1), line.Point(2), forward, line.Number(6, 0));
                break;
            case "view":
                AddView(line);
                break;
            case "zone":
                Map.Zones.Add(new MapZone(
                    line.Text(1), Matrix4x4.CreateTranslation(line.Point(2)) * Solids.Placement, line.Point(5),
                    line.Option("layer") ?? "Default", line.Option("class")));
                break;
            default:
                base.Build(line);
                break;
        }
    }

    static bool IsOn(TextLine line) => line.Text(1) switch
    {
        "on" => true,
        "off" => false,
        _ => throw new FormatException("must be on or off"),
    };

    Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, Solids.Placement);

    void AddWater(Vector3 middle, float halfWidth, float halfDepth)
    {
        if (!Solids.IsDrawn)
            return;

        var state = Solids.State;
        Solids.State = state with { StopsLight = false, InNear = false, InFar = false };
        var first = Solids.Corners.Count;
        Vector3 Corner(int x, int z) => middle + new Vector3(x * halfWidth, 0, z * halfDepth);
        Solids.Face(Vector3.UnitY, Corner(-1, -1), Corner(1, -1), Corner(1, 1), Corner(-1, 1));
        // In this state, the face gets corners and a light chart, but no triangles.
        WaterTriangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        Solids.State = state;
    }

    void AddPoint(string name, Vector3 position, Vector3 forward, float pitch)
    {
        if (!Map.PointLists.TryGetValue(name, out var list))
            Map.PointLists[name] = list = [];

        forward = Vector3.TransformNormal(forward, Solids.Placement);
        var yaw = Angles.Wrap(Angles.Degrees(MathF.Atan2(forward.X, forward.Z)));
        list.Add(new MapPoint(ToWorld(position), yaw, pitch));
    }

    void AddView(TextLine line)
    {
        var from = line.Point(2);
        var to = line.Point(5);
        Map.Views.Add(new MapView(line.Text(1), ToWorld(from), ToWorld(to), line.Number(8)));
        if (line.Option("list") is { } list)
            AddPoint(list, from, to - from, Angles.Degrees(MathF.Asin(-Vector3.Normalize(to - from).Y)));
    }

    void AddLetters(TextLine line)
    {
        // The text can be the name of a value, which is a number or a text.
        var text = Scope.TryNumber(line.Text(5), out var number)
            ? number.ToString(CultureInfo.InvariantCulture)
            : line.Name(5);
        var strokes = Lettering.Strokes(text, line.Number(4));
        if (!Solids.IsDrawn)
            return;

        var state = Solids.State;
        Solids.State = state with { StopsLight = false, Variation = 0, Dirt = 0 };
        Solids.Push(line.Point(1));
        foreach (var stroke in strokes)
            Solids.Face(-Vector3.UnitZ, stroke);

        Solids.Pop();
        Solids.State = state;
    }

    Daylight ReadDay(TextLine line)
    {
        var day = new Daylight();
        return day with
        {
            ToSun = Vector3.Normalize(line.Option("toSun", day.ToSun)),
            Sun = line.Option("sun", day.Sun),
            Zenith = line.Option("zenith", day.Zenith),
            Horizon = line.Option("horizon", day.Horizon),
            Glow = line.Option("glow", day.Glow),
            Ground = line.Option("ground", day.Ground),
            Fill = line.Option("fill", day.Fill),
            Fog = line.Option("fog", day.Fog),
            Exposure = line.Option("exposure", day.Exposure),
            Lamps = line.Option("lamps", day.Lamps),
            SunSize = line.Option("sunSize", day.SunSize),
            IsDark = line.Has("dark"),
        };
    }

    /// <summary>Builds the pieces between the openings, and the parts below and above each opening.</summary>
    void BuildWall(TextLine line)
    {
        var groups = line.Groups(1);
        var from = groups[0][0];
        var to = groups[0][1];
        var z = groups[0][2];
        var height = groups[0][3];
        var thickness = groups[0][4];
        void Part(float left, float right, float low, float high, Sides without)
        {
            if (right <= left + 0.01f || high <= low)
                return;

            var size = new Vector3(right - left, high - low, thickness);
            Solids.Box(new Vector3((left + right) / 2, low, z), size, bevel: 0, without);
        }

        var start = from;
        foreach (var opening in groups.Skip(1).OrderBy(g => g[0]))
        {
            var left = opening[0];
            var right = opening[1];
            var low = opening[2];
            var high = opening[3];
            Part(start, left, 0, height, Sides.Bottom | Sides.Top);
            Part(left, right, 0, low, Sides.Bottom | Sides.Left | Sides.Right);
            Part(left, right, high, height, Sides.Top | Sides.Left | Sides.Right);
            start = right;
        }

        Part(start, to, 0, height, Sides.Bottom | Sides.Top);
    }

    /// <summary>
    /// A sheet of triangles. It has no bumps at its borders, so that neighbouring sheets fit together.
    /// </summary>
    void BuildEarth(TextLine line)
    {
        var x0 = line.Number(1);
        var z0 = line.Number(2);
        var x1 = line.Number(3);
        var z1 = line.Number(4);
        var bump = line.Number(5);
        var columns = (int)line.Option("nx", MathF.Max(1, MathF.Round((x1 - x0) / 2.5f)));
        var rows = (int)line.Option("nz", MathF.Max(1, MathF.Round((z1 - z0) / 2.5f)));
        var heightFunction = line.Option("height");
        Vector3 Point(int i, int k)
        {
            var isBorder = i == 0 || k == 0 || i == columns || k == rows;
            var height = isBorder
                ? 0
                : bump * (MathF.Sin(i * 2.1f + k * 1.3f) * 0.6f + MathF.Sin(i * 0.7f - k * 2.9f) * 0.4f);
            var x = float.Lerp(x0, x1, i / (float)columns);
            var z = float.Lerp(z0, z1, k / (float)rows);
            return new Vector3(x, height + (heightFunction is null ? 0 : Scope.Call(heightFunction, x, z)), z);
        }

        for (var i = 0; i < columns; i++)
        {
            for (var k = 0; k < rows; k++)
            {
                // Every other cell is split along its other diagonal.
                var nearLeft = Point(i, k);
                var nearRight = Point(i + 1, k);
                var farRight = Point(i + 1, k + 1);
                var farLeft = Point(i, k + 1);
                var isEven = (i + k) % 2 == 0;
                Solids.Face(Vector3.UnitY, nearLeft, nearRight, isEven ? farRight : farLeft);
                Solids.Face(Vector3.UnitY, isEven ? nearLeft : nearRight, farRight, farLeft);
            }
        }
    }
}
