using System.Numerics;

namespace Ironveil.Engine;

/// <summary>Keeps one drawn model up to date with its renderers.</summary>
sealed class ModelDrawing(Transform root)
{
    Task<JoinedModel>? joining;
    JoinedModel? joined;
    Transform?[] bones = [];

    /// <summary>
    /// For corners that follow a second bone: that bone, and the transformation from their own bone to it.
    /// </summary>
    (byte Other, Matrix4x4 ToOther)[] links = [];

    /// <summary>
    /// The fingerprint of the pieces that are being joined or drawn. It changes with their models and materials.
    /// </summary>
    int lastFingerprint;

    /// <summary>Whether the scene draws this model.</summary>
    bool isListed;

    public DrawnModel Drawn { get; } = new();

    /// <summary>Whether the model has been built completely.</summary>
    public bool IsReady => joined is not null;

    /// <summary>The corners of the boxes around its parts, in world space.</summary>
    public IEnumerable<Vector3> Outline()
    {
        for (var i = 0; i < (joined?.Bones.Length ?? 0); i++)
        {
            var (low, high) = joined!.Boxes[i];
            var isEmpty = low.X > high.X;
            if (isEmpty)
                continue;

            for (var corner = 0; corner < 8; corner++)
            {
                var fractions = new Vector3(corner & 1, corner >> 1 & 1, corner >> 2);
                yield return Vector3.Transform(low + (high - low) * fractions, Drawn.Bones[i]);
            }
        }
    }

    /// <summary>Joins the pieces again when one of them has changed, and updates the bones.</summary>
    public void Update(IReadOnlyList<ModelRenderer> pieces, Model? rough, Fit? fit)
    {
        var fingerprint = Fingerprint(pieces) + (Drawn.IsPreview ? 1 : 0);
        if (fingerprint != lastFingerprint || joining is null)
        {
            lastFingerprint = fingerprint;
            joining = JoinedModel.Of(pieces.Where(p => p.Model is not null).Select(ToPiece).ToArray(), rough,
                fit, Drawn.IsPreview);
            joined = null;
        }

        // The old pieces stay visible until the new ones are ready.
        if (joined is null && joining.IsCompletedSuccessfully)
            Use(joining.Result, pieces);

        if (joining.Exception is { } failure && joined is null)
        {
            Log.Error(failure, $"drawing {pieces[0].Model!.Name}");
            joining = Task.FromResult(joined = JoinedModel.Empty);
        }

        // Without an object for its bone, a piece shrinks to a point.
        for (var i = 0; i < bones.Length; i++)
            Drawn.Bones[i] = bones[i] is { IsDestroyed: false } bone ? bone.WorldMatrix : default;

        for (var i = 0; i < links.Length; i++)
            Drawn.Links[i] = links[i].ToOther * Drawn.Bones[links[i].Other];

        Drawn.IsMirrored = Drawn.Bones[0].GetDeterminant() < 0;
        ModelLook.Of(pieces[0]).ApplyTo(Drawn);
        if (isListed || Drawn.Near is null)
            return;

        isListed = true;
        SceneRenderer.Models.Add(Drawn);
    }

    void Use(JoinedModel model, IReadOnlyList<ModelRenderer> pieces)
    {
        joined = model;
        Drawn.Near = model.Near;
        Drawn.Far = model.Far;
        Drawn.Shadow = model.Shadow;
        bones = Array.ConvertAll(model.Bones, name => Find(pieces, name));
        Drawn.BoneCount = bones.Length;
        links = model.Links;
        Drawn.Links = new Matrix4x4[links.Length];
    }

    public void Hide()
    {
        if (isListed)
            SceneRenderer.Models.Remove(Drawn);

        isListed = false;
    }

    static JoinedModel.Piece ToPiece(ModelRenderer renderer) =>
        new(renderer.Model!, renderer.Materials.Length > 0 ? renderer.Materials[0] : null);

    static int Fingerprint(IReadOnlyList<ModelRenderer> pieces)
    {
        var hash = new HashCode();
        for (var i = 0; i < pieces.Count; i++)
        {
            var piece = pieces[i];
            hash.Add(System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(piece.Model!));
            hash.Add(System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(piece.BoneBinding!));
            if (piece.Materials.Length == 0)
                continue;

            hash.Add(System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(piece.Materials[0]));
            hash.Add(piece.Materials[0].Version);
        }

        return hash.ToHashCode();
    }

    Transform? Find(IReadOnlyList<ModelRenderer> pieces, string bone)
    {
        foreach (var piece in pieces)
        {
            if (piece.Model is not { } model)
                continue;

            for (var i = 0; i < model.Bones.Count; i++)
            {
                if (model.Bones[i] == bone && piece.BoneAt(i) is { } found)
                    return found;
            }
        }

        return bone.Length == 0 ? root : ModelRenderer.FindBelow(root, bone);
    }
}
