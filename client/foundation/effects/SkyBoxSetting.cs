namespace Ironveil.Client;

/// <summary>Connects the sky's material to the game's shader of the same name.</summary>
public sealed class SkyBoxSetting : Component
{
    [Optional] public Material? skyBox;

    protected override void WhenCreated()
    {
        if (skyBox is not null)
            AssetBundleManager.ReAssignShader(skyBox);
    }
}
