namespace Ironveil.Engine;

/// <summary>
/// Draws a model at the position of its object. Pieces that belong to a named bone follow the object of that name
/// below it, if there is one.
/// </summary>
public class ModelRenderer : Component
{
    ModelDrawing? drawing;

    /// <summary>This renderer as a list, as a drawing needs it.</summary>
    ModelRenderer[]? onlyThis;

    /// <summary>Without a model nothing is drawn.</summary>
    [Optional] public Model? Model;

    /// <summary>A simple model that casts the shadow. Without it, a box does.</summary>
    [Optional] public Model? Rough;

    /// <summary>The distance in metres up to which small parts are drawn.</summary>
    public float NearDistance = 4;

    /// <summary>The radius in metres around its object that contains the model and the base of its shadow.</summary>
    public float Reach = 1.2f;

    /// <summary>Shared with other renderers. To change them for this renderer only, replace them with copies.</summary>
    public Material[] Materials = [Material.Default];

    /// <summary>Whether it is displayed for a close look; see <see cref="Figure.IsPreview"/>.</summary>
    public bool IsPreview;

    /// <summary>Replaces the materials of this renderer with copies and returns them.</summary>
    public Material[] OwnMaterials() => Materials = Array.ConvertAll(Materials, m => m.Copy());

    /// <summary>
    /// The object that a bone of the model follows. Only a <see cref="SkinnedRenderer"/> can return null;
    /// <see cref="ModelDrawing"/> then searches the rest of the figure for the object.
    /// </summary>
    internal virtual Transform? BoneAt(int index) => FindBelow(Transform, Model!.Bones[index]) ?? Transform;

    /// <summary>Changes when the bones may belong to other objects.</summary>
    internal virtual object? BoneBinding => null;

    internal virtual IEnumerable<ModelDrawing> Drawings => drawing is null ? [] : [drawing];

    internal static Transform? FindBelow(Transform from, string name)
    {
        foreach (var child in from.Children)
        {
            if (child.Owner.Name == name)
                return child;

            if (FindBelow(child, name) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>Builds the model before it is first seen.</summary>
    protected internal override void WhenCreated()
    {
        if (Host.Current is WindowHost)
            _ = Model?.Shape;
    }

    protected internal override void WhenEnabled() => ShownModels.Add(this);

    protected internal override void WhenDisabled()
    {
        ShownModels.Remove(this);
        drawing?.Hide();
    }

    /// <summary>Updates the drawn model.</summary>
    internal virtual void UpdateDrawing()
    {
        drawing ??= new ModelDrawing(Transform)
        {
            Drawn = { NearDistance = NearDistance, Reach = Reach, IsPreview = IsPreview },
        };
        // Only outfits are fitted to the proportions of a body.
        drawing.Update(onlyThis ??= [this], Rough, fit: null);
        var figure = Owner.GetAbove<Figure>();
        drawing.Drawn.Layer = Owner.Layer;
        drawing.Drawn.LightingSource = figure?.Drawn;
        drawing.Drawn.Foot = Transform.Position;
        if (figure is null)
            return;

        // It may lie beside a fallen figure.
        drawing.Drawn.Foot.Y = figure.Foot.Y;
        figure.ApplyColors(drawing.Drawn);
        // Hide it until the figure that holds it has a mesh, so that it doesn't float in the air. A figure without
        // pieces has no drawn model at all, and hides nothing.
        drawing.Drawn.IsVisible &= figure.Drawn is not { Near: null };
    }
}
