namespace Ironveil.Client;

/// <summary>What a map brings for spectators.</summary>
public class MapCameras : Component
{
    /// <summary>Looks down on the whole map.</summary>
    public SceneObject Top = null!;
    public List<SceneObject> Cameras = [];

    /// <summary>Hidden in the view from above.</summary>
    public List<SceneObject> hideObject = [];
    public List<SceneObject> OcclusionAreas = [];
    public List<SceneObject> MapObject = [];
}
