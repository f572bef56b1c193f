using System.Numerics;

namespace Ironveil.Engine;

// The lines about the ground of a large map.
sealed partial class MapReader
{
    /// <summary>
    /// The state of the reader at the line that defined the terrain. The terrain is built last, when no other line
    /// can change it.
    /// </summary>
    SolidState groundState;

    Terrain RequiredTerrain => Map.Terrain ?? throw new FormatException("the map has no terrain");

    Vector2 GroundPosition(float x, float z) => Terrain.Flat(ToWorld(new Vector3(x, 0, z)));

    /// <summary>A function defined in the map, for positions in the world.</summary>
    Func<Vector2, float> FunctionOf(string name)
    {
        var middle = GroundPosition(0, 0);
        return position => Scope.Call(name, position.X - middle.X, position.Y - middle.Y);
    }

    Surface? SurfaceOf(TextLine line, string option) => line.Option(option) is { } name ? SurfaceOf(name) : null;

    /// <summary>
    /// Reads the terrain: two opposite corners, the size of a cell in metres, the function for its heights, and the
    /// surface of steep slopes.
    /// </summary>
    void BeginTerrain(TextLine line)
    {
        if (Map.Terrain is not null)
            throw new FormatException("a map can only have one");

        var low = GroundPosition(line.Number(1), line.Number(2));
        var high = GroundPosition(line.Number(3), line.Number(4));
        var terrain = new Terrain(low, high, line.Number(5), Solids.Surface,
            SurfaceOf(line, "steep") ?? Solids.Surface, FunctionOf(line.Text(6)));
        Map.Terrain = terrain;
        groundState = Solids.State;
        // Functions that the following lines of the map can use.
        Scope.CodeFunctions["ground"] = (x, z) =>
            terrain.HeightAt(GroundPosition(x, z)) - Solids.Placement.Translation.Y;
        Scope.CodeFunctions["slope"] = (x, z) =>
            Angles.Degrees(MathF.Acos(MathF.Min(1, terrain.NormalAt(GroundPosition(x, z), 1.5f).Y)));
        Scope.CodeFunctions["free"] = (x, z) => terrain.ClearanceAt(GroundPosition(x, z));
    }

    /// <summary>Reads a level area: its centre, its size, and how wide the transition to the terrain is.</summary>
    void Level(TextLine line) => RequiredTerrain.Level(
        Matrix4x4.CreateTranslation(line.Point(1)) * Solids.Placement, new Vector2(line.Number(4), line.Number(5)),
        line.Option("blend", 14), SurfaceOf(line, "paint"));

    /// <summary>Reads a road: its width and the points that it passes.</summary>
    void AddRoad(TextLine line)
    {
        var corners = Array.ConvertAll(line.Pairs(), p => GroundPosition(p.X, p.Y));
        RequiredTerrain.Road(corners, line.Number(1), Solids.Surface, SurfaceOf(line, "dashes"));
    }

    /// <summary>Reads a colour, and the function that says how strongly each position has it.</summary>
    void Tint(TextLine line)
    {
        if (Solids.IsDrawn)
            RequiredTerrain.Tint(SurfaceOf(line.Name(1)), FunctionOf(line.Text(2)));
    }

    /// <summary>Builds the terrain, after all lines that change it.</summary>
    void FinishTerrain()
    {
        if (Map.Terrain is not { } terrain)
            return;

        Solids.State = groundState;
        Solids.Ground(terrain);
    }
}
