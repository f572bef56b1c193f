namespace Ironveil.Client;

/// <summary>
/// Sets the drawing order of materials in the first frame of a scene, and removes itself in the next one unless it has
/// no materials. <see cref="Material.Queue"/> has no effect.
/// </summary>
[Unused]
public sealed class RenderQueue_Changer : Component
{
    [Optional] public Material? _mat, _mat2, _mat3, _mat4, _mat5, _mat6, _mat7, _mat8, _mat9, _mat10;
    public int _renderQueue;

    /// <summary>Its first material replaces all the others.</summary>
    [Optional] public ModelRenderer? _meshRender;

    protected override void EveryFrame()
    {
        // In the first frame of a scene, its clock has run for exactly that frame.
        const double rounding = 1e-6;
        var isFirstFrame = Clock.SinceSceneLoad <= Clock.Delta + rounding;
        Material?[] materials = _meshRender is { } renderer
            ? [renderer.Materials.FirstOrDefault()]
            : [_mat, _mat2, _mat3, _mat4, _mat5, _mat6, _mat7, _mat8, _mat9, _mat10];
        foreach (var material in materials.OfType<Material>())
        {
            if (!isFirstFrame)
            {
                SceneObject.Destroy(this);
                return;
            }

            material.Queue = _renderQueue;
        }
    }
}
