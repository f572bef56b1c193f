using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// The surface of a character in its current pose, as it is drawn in a match from close up. Rays can hit it.
/// </summary>
sealed class DrawnFigure : IDisposable
{
    readonly string[] bones;
    readonly List<Blocker> triangles;

    /// <summary>Only built for rays.</summary>
    RayTree? surface;

    DrawnFigure(string[] bones, List<Blocker> triangles)
    {
        this.bones = bones;
        this.triangles = triangles;
    }

    RayTree Surface => surface ??= new RayTree(triangles);

    public static DrawnFigure Of(Equip3 body)
    {
        var figure = body.Owner.GetBelow<Figure>()!;
        var pieces = body.SMRs.Where(s => s.Owner.Active && s.Model is not null);
        return Of(pieces, figure.Fit, bone => ModelRenderer.FindBelow(figure.Transform, bone)!);
    }

    /// <summary>A weapon, which is drawn separately.</summary>
    public static DrawnFigure Of(ModelRenderer item) => Of([item], fit: null,
        bone => ModelRenderer.FindBelow(item.Transform, bone) ?? item.Transform);

    /// <summary>The hands of the first-person view with their weapon.</summary>
    public static DrawnFigure Of(Figure hands)
    {
        var pieces = hands.Owner.GetAllBelow<SkinnedRenderer>();
        return Of(pieces, fit: null, Find);

        Transform Find(string bone)
        {
            var owner = pieces.First(p => p.Model!.Bones.Contains(bone));
            return owner.BoneAt(owner.Model!.Bones.ToList().IndexOf(bone))!;
        }
    }

    static DrawnFigure Of(IEnumerable<ModelRenderer> pieces, Fit? fit, Func<string, Transform> find)
    {
        var models = pieces.Select(p => new JoinedModel.Piece(p.Model!, null));
        var joined = JoinedModel.Of([.. models], rough: null, fit).Result;
        var toWorld = Array.ConvertAll(joined.Bones, bone => find(bone).WorldMatrix);
        return new DrawnFigure(joined.Bones, TrianglesOf(joined.Near, toWorld));
    }

    static List<Blocker> TrianglesOf(DrawMesh mesh, Matrix4x4[] toWorld)
    {
        var points = new Vector3[mesh.Corners.Length];
        for (var i = 0; i < points.Length; i++)
            points[i] = Vector3.Transform(mesh.Corners[i].Point, toWorld[mesh.Corners[i].Bone]);

        var triangles = new List<Blocker>();
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            triangles.Add(new Blocker
            {
                A = points[mesh.Triangles[i]],
                B = points[mesh.Triangles[i + 1]],
                C = points[mesh.Triangles[i + 2]],
                Bone = mesh.Corners[mesh.Triangles[i]].Bone,
            });
        }

        return triangles;
    }

    /// <summary>Finds the first visible point on a ray, and the name of the bone that it belongs to.</summary>
    public bool Ray(Vector3 from, Vector3 direction, out Vector3 point, out string bone)
    {
        var isHit = Surface.Cast(from, direction, float.MaxValue, stopsAtFirst: false, out var hit);
        point = from + direction * hit.Distance;
        bone = isHit ? bones[triangles[hit.Blocker].Bone] : "";
        return isHit;
    }

    public bool IsHit(Vector3 from, Vector3 direction) => Surface.IsBlocked(from, direction, float.MaxValue);

    /// <summary>The highest z that is drawn, for some of the bones.</summary>
    public float MaxZ(Func<string, bool> isCounted) => triangles
        .Where(t => isCounted(bones[t.Bone]))
        .Max(t => MathF.Max(t.A.Z, MathF.Max(t.B.Z, t.C.Z)));

    /// <summary>The corners of all triangles.</summary>
    public IEnumerable<Vector3> Corners => triangles.SelectMany(t => new[] { t.A, t.B, t.C });

    public void Dispose() => surface?.Dispose();
}
