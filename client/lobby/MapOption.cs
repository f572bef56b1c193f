namespace Ironveil.Client;

/// <summary>One map to choose.</summary>
[TemplateData]
public class MapOption
{
    public SceneObject selectImage = null!;
    [Optional] public SceneObject? LaterUpdateImage;
    [Optional] public SceneObject? LaterUpdateText;

    // Shown when the mode does not allow the map.
    public SceneObject blockImage = null!;
    public SceneObject blockText = null!;
    public Button mapButton = null!;
}
