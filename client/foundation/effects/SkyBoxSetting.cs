namespace Ironveil.Client;

/// <summary>Gives the sky's material the shader that it already names, which changes nothing.</summary>
[Unused]
public sealed class SkyBoxSetting : Component
{
    [Optional] public Material? skyBox;

    protected override void WhenCreated()
    {
        if (skyBox is not null)
            AssetBundleManager.ReAssignShader(skyBox);
    }
}
