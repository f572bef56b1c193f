using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Joins the skinned models below its object into one body that is drawn at once, and holds its colours. The object
/// is at the figure's feet.
/// </summary>
public sealed class Figure : Component
{
    readonly List<ModelDrawing> drawings = [];
    readonly List<ModelRenderer> group = [];

    /// <summary>The colour of trousers and sleeves.</summary>
    public Color Cloth = new(0.4f, 0.42f, 0.31f);

    /// <summary>The colour of the bright marks, such as the team colour.</summary>
    public Color Accent = new(0.79f, 0.93f, 0.31f);

    /// <summary>
    /// Whether it is drawn with a dark outline and, from a distance, with more of the accent colour, so that teams
    /// can be told apart. Off for the hands of the first-person view.
    /// </summary>
    public bool HasTeamOutline = true;

    /// <summary>
    /// Whether it is displayed for a close look, as in a shop: with more detail, its own light and no outline.
    /// </summary>
    public bool IsPreview;

    /// <summary>A simple body that casts the shadow.</summary>
    [Optional] public Model? Rough;

    /// <summary>Adapts the pieces to the proportions of this body.</summary>
    [Optional] public Fit? Fit;

    /// <summary>The first body of the skeleton, at the pelvis. Null for a figure that can't fall.</summary>
    Body? pelvis;

    internal List<SkinnedRenderer> Pieces { get; } = [];

    /// <summary>Whether physics moves its bones, and not an animation.</summary>
    internal bool IsFallen => pelvis is { IsKinematic: false };

    /// <summary>
    /// The point on the ground below the figure. Physics only moves the bones of a fallen one, and not its object.
    /// </summary>
    internal Vector3 Foot
    {
        get
        {
            if (!IsFallen)
                return Transform.Position;

            var foot = pelvis!.Transform.Position;
            foreach (var bone in Drawn is { } body ? body.Bones.AsSpan(0, body.BoneCount) : [])
            {
                var isUsed = bone.M44 != 0;
                if (isUsed)
                    foot.Y = MathF.Min(foot.Y, bone.M42);
            }

            return foot;
        }
    }

    internal IEnumerable<ModelDrawing> Drawings => drawings;

    /// <summary>The drawn model; null before it is first shown.</summary>
    internal DrawnModel? Drawn => drawings.Count > 0 ? drawings[0].Drawn : null;

    protected internal override void WhenEnabled()
    {
        pelvis = Owner.GetBelow<Body>();
        ShownModels.Add(this);
    }

    protected internal override void WhenDisabled()
    {
        ShownModels.Remove(this);
        foreach (var drawing in drawings)
            drawing.Hide();
    }

    /// <summary>Uses the colours that a material gives to the surfaces "cloth" and "accent".</summary>
    public void TakeColors(Material material)
    {
        Cloth = material.SurfaceColors.GetValueOrDefault("cloth", Cloth);
        Accent = material.SurfaceColors.GetValueOrDefault("accent", Accent);
    }

    internal void UpdateDrawing()
    {
        // One drawing for all pieces with the same look. Transparent ones, for example, are joined separately.
        var usedDrawings = 0;
        for (var i = 0; i < Pieces.Count; i++)
        {
            var look = ModelLook.Of(Pieces[i]);
            if (Pieces[i].Model is null || IsLookOfEarlierPiece(look, i))
                continue;

            group.Clear();
            for (var k = i; k < Pieces.Count; k++)
            {
                if (Pieces[k].Model is not null && ModelLook.Of(Pieces[k]) == look)
                    group.Add(Pieces[k]);
            }

            if (usedDrawings == drawings.Count)
                drawings.Add(new ModelDrawing(Transform));

            var drawing = drawings[usedDrawings];
            drawing.Drawn.IsPreview = IsPreview;
            drawing.Update(group, usedDrawings == 0 ? Rough : null, Fit);
            drawing.Drawn.Layer = Pieces[i].Owner.Layer;
            drawing.Drawn.IsFigure = HasTeamOutline && !IsPreview;
            drawing.Drawn.Foot = Foot;
            ApplyColors(drawing.Drawn);
            usedDrawings++;
        }

        for (var i = usedDrawings; i < drawings.Count; i++)
            drawings[i].Hide();
    }

    bool IsLookOfEarlierPiece(ModelLook look, int index)
    {
        for (var i = 0; i < index; i++)
        {
            if (Pieces[i].Model is not null && ModelLook.Of(Pieces[i]) == look)
                return true;
        }

        return false;
    }

    /// <summary>Applies the colours of this figure to a model.</summary>
    internal void ApplyColors(DrawnModel model)
    {
        model.SlotColors[ModelShape.AccentSlot] = new Vector3(Accent.R, Accent.G, Accent.B);
        model.SlotColors[ModelShape.ClothSlot] = new Vector3(Cloth.R, Cloth.G, Cloth.B);
    }
}
