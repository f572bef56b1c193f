namespace Ironveil.Client;

/// <summary>The entry point for every asset that the game loads by path.</summary>
public class ResourceManager : MonoSingleTon<ResourceManager>
{
    /// <summary>
    /// The asset at a path without extension, or null. With a component class as the type, it returns that component
    /// of a template.
    /// </summary>
    public T? Load<T>(string path) where T : class => PDAManager.Instance.Load<T>(path);

    /// <summary>All assets of that type in a folder.</summary>
    public T[] LoadAll<T>(string path) where T : class => PDAManager.Instance.LoadAll<T>(path);
}
