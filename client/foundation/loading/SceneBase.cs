namespace Ironveil.Client;

/// <summary>The root component of a scene.</summary>
public abstract class SceneBase : Component
{
    /// <summary>Called once, when the scene has become active.</summary>
    /// <param name="args">The <see cref="eSceneType"/> of the previous scene.</param>
    public virtual void Initialize(object[] args) => AssetSource.ReleaseUnused();
}
