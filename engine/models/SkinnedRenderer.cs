namespace Ironveil.Engine;

/// <summary>
/// A model whose pieces follow bones, such as part of an outfit. The <see cref="Figure"/> above it joins and draws
/// it; without a figure it is not drawn.
/// </summary>
public sealed class SkinnedRenderer : ModelRenderer
{
    /// <summary>Not used for drawing. No template sets it at the moment.</summary>
    [Optional] public Transform? RootBone;

    /// <summary>
    /// The objects for the model's bones, in the same order. If empty, the nearest objects with the bones' names are
    /// used.
    /// </summary>
    public Transform?[] Bones = [];

    internal Figure? Wearer { get; private set; }

    internal override object BoneBinding => Bones;

    internal override Transform? BoneAt(int index)
    {
        if (Bones.Length > 0)
            return index < Bones.Length ? Bones[index].OrNull() : null;

        var name = Model!.Bones[index];
        return name.Length > 0 ? FindNear(name) : Transform;
    }

    Transform? FindNear(string name)
    {
        for (var ancestor = Transform.Parent; ancestor is not null; ancestor = ancestor.Parent)
        {
            if (FindBelow(ancestor, name) is { } found)
                return found;

            if (ancestor == Wearer.OrNull()?.Transform)
                break;
        }

        return null;
    }

    protected internal override void WhenEnabled()
    {
        Wearer = Owner.GetAbove<Figure>();
        Wearer?.Pieces.Add(this);
    }

    protected internal override void WhenDisabled()
    {
        Wearer?.Pieces.Remove(this);
        Wearer = null;
    }

    /// <summary>Does nothing, because the figure draws all of its pieces together.</summary>
    internal override void UpdateDrawing()
    {
    }
}
