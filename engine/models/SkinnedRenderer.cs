namespace Ironveil.Engine;

/// <summary>Shows a model whose pieces follow bones, such as a part of a costume.</summary>
public sealed class SkinnedRenderer : ModelRenderer
{
    [Optional] public Transform? RootBone;

    /// <summary>In the order of the model's bone names; a piece without a bone is not drawn.</summary>
    public Transform?[] Bones = [];
}
