using System.Numerics;

namespace Ironveil.Engine;

sealed partial class MapReader
{
    /// <summary>
    /// The state of the reader at the line that defined the terrain. The terrain is built last, when no other line
    /// can change it.
    /// </summary>
    SolidState groundState;

    Terrain Land => Map.Terrain ?? throw new FormatException("the map has no terrain");

    Vector2 OnLand(float x, float z) => Terrain.Flat(Placed(new Vector3(x, 0, z)));

    /// <summary>A function defined in the map, for positions in the world.</summary>
    Func<Vector2, float> FunctionOf(string name)
    {
        var middle = OnLand(0, 0);
        return place => Scope.Call(name, place.X - middle.X, place.Y - middle.Y);
    }

    Surface? SurfaceOf(TextLine line, string option) => line.Option(option) is { } name ? SurfaceOf(name) : null;

    void BeginTerrain(TextLine line)
    {
        if (Map.Terrain is not null)
            throw new FormatException("a map can only have one");

        var low = OnLand(line.Number(1), line.Number(2));
        var high = OnLand(line.Number(3), line.Number(4));
        var land = Map.Terrain = new Terrain(low, high, line.Number(5), Solids.Surface,
            SurfaceOf(line, "steep") ?? Solids.Surface, FunctionOf(line.Text(6)));
        groundState = Solids.State;
        Scope.Measures["ground"] = (x, z) => land.HeightAt(OnLand(x, z)) - Solids.Placement.Translation.Y;
        Scope.Measures["slope"] = (x, z) =>
            Angles.Degrees(MathF.Acos(MathF.Min(1, land.NormalAt(OnLand(x, z), 1.5f).Y)));
        Scope.Measures["free"] = (x, z) => land.FreeAround(OnLand(x, z));
    }

    void Level(TextLine line) => Land.Level(
        Matrix4x4.CreateTranslation(line.Point(1)) * Solids.Placement, new Vector2(line.Number(4), line.Number(5)),
        line.Option("blend", 14), SurfaceOf(line, "paint"));

    void AddRoad(TextLine line) =>
        Land.Road(Array.ConvertAll(line.Pairs(), p => OnLand(p.X, p.Y)), line.Number(1), Solids.Surface,
            SurfaceOf(line, "dashes"));

    void Tint(TextLine line)
    {
        if (Solids.IsDrawn)
            Land.Tint(SurfaceOf(line.Name(1)).Rgb, FunctionOf(line.Text(2)));
    }

    void FinishTerrain()
    {
        if (Map.Terrain is not { } land)
            return;

        Solids.State = groundState;
        Solids.Ground(land);
    }
}
