using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Several models in their colours, joined into one that is drawn at once. The boxes enclose everything that belongs
/// to each bone.
/// </summary>
sealed record JoinedModel(DrawMesh Near, DrawMesh Far, DrawMesh? Shadow, string[] Bones,
    (Vector3 Low, Vector3 High)[] Boxes)
{
    static readonly Dictionary<string, Task<JoinedModel>> Cache = [];

    /// <summary>The models that were requested since the last change of the scene.</summary>
    static readonly HashSet<string> Requested = [];

    /// <summary>Replaces a model that could not be built.</summary>
    public static readonly JoinedModel Empty =
        new(Near: new DrawMesh([], []), Far: new DrawMesh([], []), Shadow: null, Bones: [], Boxes: []);

    /// <summary>
    /// For corners that follow a second bone: that bone, and the transformation from their own bone to it.
    /// </summary>
    public (byte Other, Matrix4x4 ToOther)[] Links { get; init; } = [];

    /// <summary>A model with its material.</summary>
    public readonly record struct Piece(Model Model, Material? Material)
    {
        /// <summary>Everything that affects the joined model, for the key in the cache.</summary>
        public override string ToString()
        {
            if (Material is null)
                return Model.Name;

            var paint = Material.SurfaceColors.OrderBy(f => f.Key, StringComparer.Ordinal).Select(f => f.Key + f.Value);
            return Model.Name + Material.Tint + string.Join(' ', paint);
        }
    }

    /// <summary>Joins models on another thread. Each combination is joined only once.</summary>
    /// <param name="isClose">
    /// Whether it is for a close look. These models are large and change with every outfit tried on, so they are not
    /// kept.
    /// </param>
    public static Task<JoinedModel> Of(IReadOnlyList<Piece> pieces, Model? rough, Fit? fit, bool isClose = false)
    {
        Task<JoinedModel> Start()
        {
            var copies = pieces.Select(p => p with { Material = p.Material?.Copy() }).ToArray();
            return Task.Run(() => Join(copies, rough, fit, isClose));
        }

        if (isClose)
            return Start();

        var key = string.Join('|', pieces) + "|" + rough?.Name + "|" + fit?.Name;
        lock (Cache)
        {
            Requested.Add(key);
            return Cache.TryGetValue(key, out var cached) ? cached : Cache[key] = Start();
        }
    }

    /// <summary>
    /// Drops unused models between two scenes, since the outfits of a match may never be needed again.
    /// </summary>
    public static void DropUnused()
    {
        lock (Cache)
        {
            foreach (var key in Cache.Keys.Except(Requested).ToArray())
                Cache.Remove(key);

            Requested.Clear();
        }
    }

    static async Task<JoinedModel> Join(Piece[] pieces, Model? rough, Fit? fit, bool isClose)
    {
        var bones = new List<string>();
        var near = new Builder(bones, fit);
        var far = new Builder(bones, fit);
        var shadow = new Builder(bones, fit);
        var shapes = await Task.WhenAll(pieces.Select(p => isClose ? p.Model.CloseShape : p.Model.Shape));
        foreach (var (piece, shape) in pieces.Zip(shapes))
        {
            var isCovered = Array.ConvertAll(shape.Parts,
                part => shapes.Any(other => other != shape && other.Covers.Contains(part)));
            // All corners of a triangle belong to the same part.
            int[] Uncovered(int[] triangles) => isCovered.Contains(true)
                ? Array.FindAll(triangles, corner => !isCovered[shape.Corners[corner].Part])
                : triangles;
            near.Add(shape, Uncovered(shape.Near), piece.Material);
            if (!isClose)
                far.Add(shape, Uncovered(shape.Far), piece.Material);
        }

        if (rough is not null && await rough.Shape is { } body)
            shadow.Add(body, body.Far, material: null);

        var nearMesh = near.Build();
        return new JoinedModel(nearMesh, isClose ? nearMesh : far.Build(),
            rough is null ? BoundingBlock(nearMesh) : shadow.Build(), bones.ToArray(), near.Boxes(bones.Count))
        {
            // Only models for a close look use links, and those are always drawn with the near mesh.
            Links = [.. near.Links],
        };
    }

    /// <summary>
    /// A model without a simple body casts the shadow of its bounding box, which moves with the first bone. Flat
    /// models cast none.
    /// </summary>
    static DrawMesh? BoundingBlock(DrawMesh mesh)
    {
        var solids = new Solids { HasCharts = false, StopsLight = false };
        // Most models fill only a part of their box.
        var size = (mesh.High - mesh.Low) * new Vector3(0.9f, 0.6f, 0.96f);
        if (MathF.Min(size.X, MathF.Min(size.Y, size.Z)) < 1e-3f)
            return null;

        var middle = (mesh.High + mesh.Low) / 2;
        solids.Box(middle - new Vector3(0, size.Y / 2, 0), size, bevel: 0);
        var bones = new List<string>();
        var block = new Builder(bones, fit: null);
        block.Add(new ModelShape(solids, [""], [Matrix4x4.Identity], []), solids.Far.ToArray(), material: null);
        return block.Build();
    }

    sealed class Builder(List<string> bones, Fit? fit)
    {
        readonly List<MeshCorner> corners = [];
        readonly List<ushort> triangles = [];

        public List<(byte Other, Matrix4x4 ToOther)> Links { get; } = [];

        public void Add(ModelShape shape, int[] source, Material? material)
        {
            var boneIndices = Array.ConvertAll(shape.Bones, BoneIndex);
            var sizes = Array.ConvertAll(shape.Bones, b => fit?[b] ?? Vector3.One);
            var surfaceColors = Array.ConvertAll(shape.Surfaces, s => PaintOf(material, s));
            var tint = material is null ? Vector3.One : new Vector3(material.Tint.R, material.Tint.G, material.Tint.B);
            var links = Array.ConvertAll(shape.Links,
                link => LinkIndex(link, Matrix4x4.CreateScale(sizes[link.Bone]) * shape.ToBone[link.Bone]));
            var newIndices = new int[shape.Corners.Length];
            Array.Fill(newIndices, -1);
            triangles.EnsureCapacity(triangles.Count + source.Length);
            foreach (var index in source)
            {
                if (newIndices[index] < 0)
                {
                    ref var corner = ref shape.Corners[index];
                    newIndices[index] = corners.Count;
                    corners.Add(Pack(corner, boneIndices[corner.Bone], shape.ToBone[corner.Bone], sizes[corner.Bone],
                        surfaceColors, tint) with
                    {
                        // Models don't use the light texture, so its coordinate contains the index of the link.
                        LightX = corner.LinkWeight > 0 ? links[corner.Link] : default,
                        LinkWeight = (sbyte)(corner.LinkWeight * 127),
                    });
                }

                triangles.Add(checked((ushort)newIndices[index]));
            }
        }

        public (Vector3 Low, Vector3 High)[] Boxes(int count)
        {
            var boxes = new (Vector3 Low, Vector3 High)[count];
            Array.Fill(boxes, (new Vector3(float.MaxValue), new Vector3(float.MinValue)));
            foreach (var corner in corners)
                boxes[corner.Bone] = (Vector3.Min(boxes[corner.Bone].Low, corner.Point),
                    Vector3.Max(boxes[corner.Bone].High, corner.Point));

            return boxes;
        }

        public DrawMesh Build() => new(corners.ToArray(), triangles.ToArray());

        static Vector3? PaintOf(Material? material, string surface)
        {
            if (material is null || !material.SurfaceColors.TryGetValue(surface, out var color))
                return null;

            return new Vector3(color.R, color.G, color.B);
        }

        byte BoneIndex(string bone)
        {
            var index = bones.IndexOf(bone);
            if (index < 0)
            {
                index = bones.Count;
                bones.Add(bone);
            }

            return (byte)index;
        }

        ushort LinkIndex(ModelShape.Link link, Matrix4x4 toOwnBone)
        {
            // Pack has moved the corners from their bone's space in the file to the bone itself (see ModelShape.Link).
            // Go back to that space, over to the second bone's space in the file, and on to the second bone itself.
            Matrix4x4.Invert(toOwnBone, out var toFile);
            var otherSize = Matrix4x4.CreateScale(fit?[link.Other] ?? Vector3.One);
            var entry = (BoneIndex(link.Other), toFile * link.ToOther * otherSize * link.ToBone);
            if (!Links.Contains(entry))
                Links.Add(entry);

            return (ushort)Links.IndexOf(entry);
        }

        static MeshCorner Pack(in Corner corner, byte bone, Matrix4x4 toBone, Vector3 size,
            Vector3?[] surfaceColors, Vector3 tint)
        {
            var color = corner.Color;
            var slot = corner.Slot;
            if (slot >= ModelShape.FirstNamedSlot)
            {
                color = surfaceColors[slot - ModelShape.FirstNamedSlot] ?? color;
                slot = 0;
            }

            color = Vector3.Clamp(color * tint, Vector3.Zero, Vector3.One) * 255;
            var normal = Vector3.Normalize(Vector3.TransformNormal(corner.Normal / size, toBone)) * 127;
            return new MeshCorner
            {
                Point = Vector3.Transform(corner.Point * size, toBone),
                NormalX = (sbyte)normal.X,
                NormalY = (sbyte)normal.Y,
                NormalZ = (sbyte)normal.Z,
                Red = (byte)color.X,
                Green = (byte)color.Y,
                Blue = (byte)color.Z,
                Gloss = (byte)(corner.Gloss * 255),
                GrainAndSlot = (byte)((int)corner.Grain | slot << 4),
                Bone = bone,
                Openness = (byte)(corner.Openness * 255),
                Glow = (byte)Math.Min(255, corner.Glow * 32),
            };
        }
    }
}
