using System.Numerics;

namespace Ironveil.Tests;

/// <summary>
/// The surface of a character in its current pose, as it is drawn in a match from close up. Rays can hit it.
/// </summary>
sealed class DrawnFigure : IDisposable
{
    readonly string[] bones;
    readonly List<Blocker> triangles;
    readonly RayTree surface;

    DrawnFigure(string[] bones, List<Blocker> triangles)
    {
        this.bones = bones;
        this.triangles = triangles;
        surface = new RayTree(triangles);
    }

    public static DrawnFigure Of(Equip3 body)
    {
        var figure = body.Owner.GetBelow<Figure>()!;
        var pieces = body.SMRs
            .Where(s => s.Owner.Active && s.Model is not null)
            .Select(s => new JoinedModel.Piece(s.Model!, null));
        var model = JoinedModel.Of([.. pieces], rough: null, figure.Fit).Result;
        var toWorld = Array.ConvertAll(model.Bones,
            name => ModelRenderer.FindBelow(figure.Transform, name)!.WorldMatrix);
        return new DrawnFigure(model.Bones, TrianglesOf(model.Near, toWorld));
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
        var isHit = surface.Cast(from, direction, float.MaxValue, stopsAtFirst: false, out var hit);
        point = from + direction * hit.Distance;
        bone = isHit ? bones[triangles[hit.Blocker].Bone] : "";
        return isHit;
    }

    public bool IsHit(Vector3 from, Vector3 direction) => surface.IsBlocked(from, direction, float.MaxValue);

    public void Dispose() => surface.Dispose();
}
