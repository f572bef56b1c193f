namespace Ironveil.Engine;

/// <summary>
/// The map of a scene: the element Map of a scene template. Below its object stand one object with a
/// <see cref="MeshCollider"/> for every layer and ground material, named after the material, and one for every named
/// place ("Red/0", "Red/1" and so on).
/// </summary>
public sealed class SceneMap : Component
{
    [Optional] public MapFile? File;
}
