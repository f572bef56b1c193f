namespace Ironveil.Engine;

/// <summary>
/// Shows a model at its object's place; pieces that hang on a named bone follow the object of that name below it, if
/// there is one. A disabled renderer draws nothing.
/// </summary>
public class ModelRenderer : Component
{
    ModelDrawing? drawing;
    ModelRenderer[]? alone;

    /// <summary>None shows nothing.</summary>
    [Optional] public Model? Model;

    /// <summary>Its far version casts the shadow; without one a block does.</summary>
    [Optional] public Model? Rough;

    /// <summary>Metres within which its small parts can be seen.</summary>
    public float NearWithin = 4;

    /// <summary>Metres around its object within which it and the foot of its shadow lie.</summary>
    public float Reach = 1.2f;

    /// <summary>Shared with other renderers: put copies in here before changing them for this one alone.</summary>
    public Material[] Materials = [Material.Default];

    /// <summary>Shown for its own sake, in a light of its own; see <see cref="Figure.IsOnShow"/>.</summary>
    public bool IsOnShow;

    /// <summary>Gives this renderer copies of its materials and returns them.</summary>
    public Material[] OwnMaterials() => Materials = Array.ConvertAll(Materials, m => m.Copy());

    /// <summary>The object that a bone of the model means; null leaves its pieces out.</summary>
    internal virtual Transform? BoneAt(int index) => FindBelow(Transform, Model!.Bones[index]) ?? Transform;

    /// <summary>Changes when the objects of the bones may be others.</summary>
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

    /// <summary>Its model is built ahead of the moment in which it is first seen.</summary>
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

    /// <summary>Brings what the frame draws up to date.</summary>
    internal virtual void Show()
    {
        drawing ??= new ModelDrawing(Transform) { Drawn = { NearWithin = NearWithin, Reach = Reach, IsOnShow = IsOnShow } };
        drawing.Update(alone ??= [this], Rough, null);
        var holder = Owner.GetAbove<Figure>();
        drawing.Drawn.Layer = Owner.Layer;
        drawing.Drawn.LitLike = holder?.Drawn;
        drawing.StandAt(holder.OrNull()?.Transform ?? Transform);
        if (holder is null)
            return;

        holder.PutOn(drawing.Drawn);
        // It does not hang in the air while its holder is still being joined.
        drawing.Drawn.IsVisible &= holder.Drawn is not { Near: null };
    }
}
