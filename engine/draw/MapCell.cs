using System.Numerics;

namespace Ironveil.Engine;

/// <summary>A piece of a map, a few metres wide, in a near and a far version.</summary>
sealed class MapCell
{
    /// <summary>Cells within this distance in metres show bevels and small parts.</summary>
    const float NearDistance = 8;

    /// <summary>Triangles whose edges are all shorter than this, in metres, are specks.</summary>
    const float SpeckSize = 0.7f;

    /// <summary>
    /// Larger surfaces have no specks, in square metres. Otherwise, somebody behind a keg or the end of a log would be
    /// in plain view, although bullets hit the wood.
    /// </summary>
    const float MaxSpeckSurface = 0.1f;

    readonly List<DrawMesh> near = [], far = [];

    /// <summary>
    /// The other cell at the same place: the one with the specks, or the one without. A solid can have triangles in
    /// both, and they must change together.
    /// </summary>
    MapCell? other;

    public Vector3 Low { get; private set; } = new(float.MaxValue);

    public Vector3 High { get; private set; } = new(float.MinValue);

    /// <summary>Roofs have their own cells, so that they can be hidden.</summary>
    public bool IsRoof { get; private init; }

    /// <summary>Small plants have their own cells too; see <see cref="Quality.Grass"/>.</summary>
    public bool IsGrass { get; private init; }

    /// <summary>Whether it contains only triangles that are too small to be seen from a distance.</summary>
    public bool IsSpecks { get; private init; }

    public float DistanceTo(Vector3 point) => Vector3.Distance(point, Vector3.Clamp(point, Low, High));

    /// <summary>The triangles to draw for an eye at that point.</summary>
    public IReadOnlyList<DrawMesh> MeshesFor(Vector3 eye)
    {
        var isNear = DistanceTo(eye) < NearDistance || other?.DistanceTo(eye) < NearDistance;
        return isNear ? near : far;
    }

    /// <summary>Uploads all triangles to the graphics card, so that no later frame has to wait for them.</summary>
    public void Prepare()
    {
        foreach (var mesh in near.Concat(far))
            mesh.Prepare();
    }

    /// <summary>Sorts the triangles of a map into cells. The light charts must already be packed.</summary>
    /// <param name="low">
    /// A corner of the area that is divided into cells. Everything outside belongs to the cells at its border.
    /// </param>
    /// <param name="side">The width of a cell in metres.</param>
    /// <param name="separatesSpecks">Whether specks get cells of their own; see <see cref="IsSpecks"/>.</param>
    public static MapCell[] Cut(Solids solids, Vector3 low, Vector3 high, float side, int lightTexels,
        bool separatesSpecks = false)
    {
        var cells = new Dictionary<Key, MapCell>();
        Sort(solids.Near, isNear: true);
        Sort(solids.Far, isNear: false);
        foreach (var (key, cell) in cells)
            cell.other = cells.GetValueOrDefault(key with { IsSpecks = !key.IsSpecks });

        return cells.Values.ToArray();

        void Sort(List<int> triangles, bool isNear)
        {
            var groups = new Dictionary<Key, List<int>>();
            for (var i = 0; i < triangles.Count; i += 3)
            {
                var first = solids.Corners[triangles[i]];
                var a = first.Point;
                var b = solids.Corners[triangles[i + 1]].Point;
                var c = solids.Corners[triangles[i + 2]].Point;
                // A solid that looks different from far away has an anchor. All its triangles go into the cell of that
                // point, so that it is never drawn half near and half far.
                var middle = first.Anchor ?? (a + b + c) / 3;
                var longestEdge =
                    MathF.Max(Vector3.Distance(a, b), MathF.Max(Vector3.Distance(b, c), Vector3.Distance(c, a)));
                var isCover = first.Chart is { } chart && chart.Width * chart.Height > MaxSpeckSurface;
                // Without its small leaves, a bush would have holes.
                var isSpeck = separatesSpecks && longestEdge < SpeckSize && !isCover
                    && first.Slot != MeshCorner.FoliageSlot;
                var inside = Vector3.Clamp(middle, low, high) / side;
                var key = new Key((int)MathF.Floor(inside.X), (int)MathF.Floor(inside.Z), first.IsRoof, first.IsGrass,
                    isSpeck);
                if (!groups.TryGetValue(key, out var group))
                    groups[key] = group = [];

                group.AddRange(triangles.GetRange(i, 3));
            }

            foreach (var (key, group) in groups)
            {
                if (!cells.TryGetValue(key, out var cell))
                {
                    cells[key] = cell = new MapCell
                    {
                        IsRoof = key.IsRoof,
                        IsGrass = key.IsGrass,
                        IsSpecks = key.IsSpecks,
                    };
                }

                foreach (var mesh in Meshes(solids, group, lightTexels))
                    cell.Add(mesh, isNear);
            }
        }
    }

    /// <summary>Packs triangles into meshes of at most 65,535 corners.</summary>
    public static IEnumerable<DrawMesh> Meshes(Solids solids, List<int> triangles, int lightTexels)
    {
        var corners = new List<MeshCorner>();
        var indices = new List<ushort>();
        var newIndices = new Dictionary<int, ushort>();
        for (var i = 0; i < triangles.Count; i++)
        {
            if (i % 3 == 0 && corners.Count > ushort.MaxValue - 3)
            {
                yield return new DrawMesh(corners.ToArray(), indices.ToArray());
                corners.Clear();
                indices.Clear();
                newIndices.Clear();
            }

            if (!newIndices.TryGetValue(triangles[i], out var newIndex))
            {
                newIndices[triangles[i]] = newIndex = (ushort)corners.Count;
                corners.Add(MeshCorner.From(solids.Corners[triangles[i]], lightTexels));
            }

            indices.Add(newIndex);
        }

        if (indices.Count > 0)
            yield return new DrawMesh(corners.ToArray(), indices.ToArray());
    }

    void Add(DrawMesh mesh, bool isNear)
    {
        (isNear ? near : far).Add(mesh);
        Low = Vector3.Min(Low, mesh.Low);
        High = Vector3.Max(High, mesh.High);
    }

    /// <summary>The triangles with the same values go into one cell.</summary>
    readonly record struct Key(int Column, int Row, bool IsRoof, bool IsGrass, bool IsSpecks);
}
