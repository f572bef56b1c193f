namespace Ironveil.Client;

/// <summary>Replaces the material of a model when it is first shown.</summary>
[Unused]
public sealed class ChangeMateriel : Component
{
    public Material Get = null!;
    public ModelRenderer Target = null!;

    protected override void WhenStarted() => Target.Materials = [Get];
}
