using System.Numerics;

namespace Ironveil.Engine;

/// <summary>
/// Joins the skinned pieces below its object into one body that is drawn at once, and holds the colours it wears. The
/// object stands at the figure's feet.
/// </summary>
public sealed class Figure : Component
{
    readonly List<ModelDrawing> drawings = [];
    readonly List<ModelRenderer> same = [];

    /// <summary>Colour of the trousers and sleeves.</summary>
    public Color Cloth = new(0.4f, 0.42f, 0.31f);

    /// <summary>The bright marks, such as the team's colour.</summary>
    public Color Accent = new(0.79f, 0.93f, 0.31f);

    /// <summary>
    /// Drawn with a dark outline up close, and from afar the accent spreads over the cloth, so that teams can be told
    /// apart. Off for the hands before the own eye.
    /// </summary>
    public bool StandsOut = true;

    /// <summary>Shown for its own sake, as in a shop: modelled for a close look, in a light of its own and without an outline.</summary>
    public bool IsOnShow;

    /// <summary>A simple body that casts the shadow.</summary>
    [Optional] public Model? Rough;

    [Optional] public Fit? Fit;

    internal List<SkinnedRenderer> Pieces { get; } = [];

    internal IEnumerable<ModelDrawing> Drawings => drawings;

    /// <summary>What the frame draws; null before it was shown.</summary>
    internal DrawnModel? Drawn => drawings.Count > 0 ? drawings[0].Drawn : null;

    protected internal override void WhenEnabled() => ShownModels.Add(this);

    protected internal override void WhenDisabled()
    {
        ShownModels.Remove(this);
        foreach (var drawing in drawings)
            drawing.Hide();
    }

    /// <summary>Takes the colours that a material gives to the surfaces "cloth" and "accent".</summary>
    public void TakeColors(Material material) =>
        (Cloth, Accent) = (material.Finish.GetValueOrDefault("cloth", Cloth), material.Finish.GetValueOrDefault("accent", Accent));

    internal void Show()
    {
        // Pieces that are drawn in another way, such as see-through ones, are joined for themselves.
        var count = 0;
        for (var i = 0; i < Pieces.Count; i++)
        {
            var look = ModelLook.Of(Pieces[i]);
            if (Pieces[i].Model is null || HasEarlier(i, look))
                continue;

            same.Clear();
            for (var k = i; k < Pieces.Count; k++)
            {
                if (Pieces[k].Model is not null && ModelLook.Of(Pieces[k]) == look)
                    same.Add(Pieces[k]);
            }

            if (count == drawings.Count)
                drawings.Add(new ModelDrawing(Transform));

            var drawing = drawings[count];
            drawing.Drawn.IsOnShow = IsOnShow;
            drawing.Update(same, count == 0 ? Rough : null, Fit);
            drawing.Drawn.Layer = Pieces[i].Owner.Layer;
            drawing.Drawn.IsFigure = StandsOut && !IsOnShow;
            drawing.StandAt(Transform);
            PutOn(drawing.Drawn);
            count++;
        }

        for (var i = count; i < drawings.Count; i++)
            drawings[i].Hide();
    }

    bool HasEarlier(int index, ModelLook look)
    {
        for (var i = 0; i < index; i++)
        {
            if (Pieces[i].Model is not null && ModelLook.Of(Pieces[i]) == look)
                return true;
        }

        return false;
    }

    /// <summary>Gives a model the colours of this figure.</summary>
    internal void PutOn(DrawnModel model)
    {
        model.SlotColors[ModelShape.AccentSlot] = new Vector3(Accent.R, Accent.G, Accent.B);
        model.SlotColors[ModelShape.ClothSlot] = new Vector3(Cloth.R, Cloth.G, Cloth.B);
    }
}
