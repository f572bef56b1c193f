namespace Ironveil.Client;

/// <summary>The two looks of a switch in the making of a room.</summary>
[TemplateData]
public class ButtonSetting
{
    /// <summary>Public, or on.</summary>
    public SceneObject PublicBtn = null!;

    /// <summary>Private, or off.</summary>
    public SceneObject PrivateBtn = null!;
}
