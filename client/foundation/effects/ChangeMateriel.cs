namespace Ironveil.Client;

/// <summary>Gives a model another material when it first shows.</summary>
public sealed class ChangeMateriel : Component
{
    public Material Get = null!;
    public ModelRenderer Target = null!;

    protected override void WhenStarted() => Target.Materials = [Get];
}
