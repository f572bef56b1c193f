using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// The map of a scene, created by the element Map of the scene's template. Below its object there is one object with
/// a <see cref="MeshCollider"/> for each layer and material, one for each zone, and one for each list of named
/// places, with the places as its children. Hiding the object "Roofs" hides the roofs.
/// </summary>
public sealed class SceneMap : Component
{
    /// <summary>The size in metres of a cell of an arena that is drawn as one piece.</summary>
    const float CellSide = 7;

    /// <summary>The size in metres of a cell of a terrain.</summary>
    const float TerrainCellSide = 24;

    MapPicture? picture;

    /// <summary>Width of the light texture in texels. Smaller values give a quick draft.</summary>
    internal static int LightTexels { get; set; } = 2048;

    [Optional] public MapFile? File;

    /// <summary>A time of day from the map file, such as "Evening". Empty uses the map's default.</summary>
    public string Time = "";

    /// <summary>
    /// How far a camera can be from a point without losing sight of it. Unlike a ray of <see cref="Physics"/>, this also
    /// finds what nobody collides with, such as nets and signs. Without a window, it finds nothing.
    /// </summary>
    /// <param name="direction">Must have length 1.</param>
    /// <param name="length">The result if nothing is in the way, in metres.</param>
    public static float DistanceToSurface(Vector3 from, Vector3 direction, float length) =>
        SceneRenderer.Light.DistanceToSurface(from, direction, length);

    /// <summary>Reads the element Map of a scene template.</summary>
    internal static SceneObject Build(TemplateNode node)
    {
        var path = node.Text("file", "");
        if (node.File.Source.Load<MapFile>(path) is { } file)
            return Create(file, node.Text("time", file.Time), node.Report, node.File.Add);

        node.Report($"unknown map {path}");
        return new SceneObject("Map");
    }

    /// <param name="register">Called for every object that the rest of the scene can refer to.</param>
    internal static SceneObject Create(MapFile file, string time, Action<string> report, Action<SceneObject> register)
    {
        var root = new SceneObject("Map");
        var map = root.Add<SceneMap>();
        map.File = file;
        map.Time = time;
        if (time.Length > 0 && !file.Days.ContainsKey(time))
            report($"{file.Name} has no day {time}");

        foreach (var body in file.Bodies)
        {
            var solid = AddChild(root, body.Material.ToString(), LayerNumber(body.Layer, report));
            solid.Add<MeshCollider>().Shape = body.Shape;
        }

        foreach (var zone in file.Zones)
            register(AddZone(root, zone, report));

        register(AddChild(root, "Roofs").Add<Roofs>().Owner);
        foreach (var (list, points) in file.Points)
        {
            var listObject = AddChild(root, list);
            register(listObject);
            for (var i = 0; i < points.Count; i++)
            {
                var point = AddChild(listObject, i.ToString());
                point.Transform.LocalPosition = points[i].Position;
                point.Transform.LocalEuler = new Vector3(points[i].Pitch, points[i].Yaw, 0);
            }
        }

        return root;
    }

    static SceneObject AddChild(SceneObject parent, string name, int layer = 0)
    {
        var child = new SceneObject(name) { Layer = layer };
        child.Transform.AttachTo(parent.Transform);
        return child;
    }

    static int LayerNumber(string name, Action<string> report)
    {
        if (Layers.NumberOf(name) is var number and >= 0)
            return number;

        report($"unknown layer {name}");
        return 0;
    }

    static SceneObject AddZone(SceneObject map, MapZone zone, Action<string> report)
    {
        var child = AddChild(map, zone.Name, LayerNumber(zone.Layer, report));
        Matrix4x4.Decompose(zone.Placement, out var scale, out var rotation, out var position);
        child.Transform.LocalPosition = position;
        child.Transform.LocalRotation = rotation;
        var trigger = child.Add<BoxCollider>();
        trigger.IsTrigger = true;
        trigger.Size = zone.Size * scale;
        trigger.Centre = new Vector3(0, trigger.Size.Y / 2, 0);
        if (zone.Class is not null && Classes.Find(zone.Class) is { } type)
            child.Add(type);
        else if (zone.Class is not null)
            report($"unknown component class {zone.Class}");

        return child;
    }

    /// <summary>
    /// Computes the light of all maps in a scene that is being loaded. Called only by hosts that draw. A scene without
    /// a map, such as the title, is ready at once. While it is shown, the grain pictures for the first map are
    /// generated.
    /// </summary>
    internal static Task Prepare(SceneObject[] roots, IProgress<float> progress)
    {
        var maps = FindIn(roots);
        var drawing = Task.Run(() =>
        {
            GrainPictures.Prepare();
            foreach (var map in maps)
                map.picture = map.Draw(progress);
        });
        return maps.Length > 0 ? drawing : Task.CompletedTask;
    }

    internal static SceneMap[] FindIn(SceneObject[] roots) =>
    [
        .. roots.SelectMany(r => r.GetAllBelow<SceneMap>(includeHidden: true)).Where(m => m.File is not null),
    ];

    MapPicture Draw(IProgress<float> progress)
    {
        var drawing = new MapReader(File!.Source, isDrawn: true);
        var solids = drawing.Drawn;
        var day = File.Days.GetValueOrDefault(Time) ?? new Daylight();
        LightPacking.Pack(solids.Charts, LightTexels, File);
        var tree = new RayTree(solids.Blockers);
        progress.Report(0.05f);
        var (pixels, probes) = LightOf(solids, day, tree, progress);
        var hasTerrain = File.Terrain is not null;
        var cellSide = hasTerrain ? TerrainCellSide : CellSide;
        var cells = MapCell.Cut(solids, File.Low, File.High, cellSide, LightTexels, separatesSpecks: hasTerrain);
        var water = MapCell.Meshes(solids, drawing.WaterTriangles, LightTexels).FirstOrDefault();
        var lamps = File.Lamps.ConvertAll(l => l.Position).ToArray();
        var light = new SceneLight(day, probes, tree);
        return new MapPicture(cells, water, pixels, LightTexels, light, lamps)
        {
            Scenery = File.Scenery,
        };
    }

    /// <summary>
    /// Returns the light that was stored earlier, or computes and stores it, which takes some seconds.
    /// </summary>
    (byte[] Pixels, LightProbes Probes) LightOf(Solids solids, Daylight day, RayTree tree, IProgress<float> progress)
    {
        var fingerprint = LightCache.Fingerprint(solids, File!, day);
        if (LightCache.Read(File!, Time, fingerprint, LightTexels) is { } cached)
            return cached;

        var baker = new LightBaker(solids, File!, day, tree, LightTexels, progress);
        var pixels = baker.Bake();
        var probes = baker.MeasureProbes();
        LightCache.Write(File!, Time, fingerprint, pixels, probes);
        return (pixels, probes);
    }

    protected internal override void WhenEnabled()
    {
        if (picture is not null)
            SceneRenderer.Map = picture;
    }

    protected internal override void WhenDisabled()
    {
        if (picture is not null && SceneRenderer.Map == picture)
            SceneRenderer.Map = null;
    }

    /// <summary>
    /// Drops the map data, so that a remaining reference to any object of the scene doesn't keep it in memory.
    /// </summary>
    protected internal override void WhenDestroyed()
    {
        picture?.Release();
        picture = null;
        File = null;
    }

    /// <summary>The map draws its roofs while this object is active.</summary>
    sealed class Roofs : Component
    {
        protected internal override void WhenEnabled() => Show(true);

        protected internal override void WhenDisabled() => Show(false);

        void Show(bool isVisible)
        {
            if (Owner.GetAbove<SceneMap>()?.picture is { } drawnMap)
                drawnMap.ShowsRoofs = isVisible;
        }
    }
}
