namespace Ironveil.Engine;

/// <summary>Shows a model at its object's place. A disabled one is not drawn.</summary>
public class ModelRenderer : Component
{
    /// <summary>None shows nothing.</summary>
    [Optional] public Model? Model;

    /// <summary>Shared with other renderers: put copies in here before changing them for this one alone.</summary>
    public Material[] Materials = [];

    /// <summary>Gives this renderer copies of its materials and returns them.</summary>
    public Material[] OwnMaterials() => Materials = Array.ConvertAll(Materials, m => m.Copy());
}
