namespace Ironveil.Client;

/// <summary>The one root of a scene.</summary>
public abstract class SceneBase : Component
{
    /// <summary>Called once, when the scene has taken over.</summary>
    /// <param name="args">The <see cref="eSceneType"/> of the scene that was left.</param>
    public virtual void Initialize(object[] args) => AssetSource.ReleaseUnused();
}
