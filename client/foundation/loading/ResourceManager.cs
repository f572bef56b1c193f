namespace Ironveil.Client;

/// <summary>Every asset that the game loads by path comes through here.</summary>
public class ResourceManager : MonoSingleTon<ResourceManager>
{
    /// <summary>The asset at a path without extension, or null. A component class gives that component of a template.</summary>
    public T? Load<T>(string path) where T : class => PDAManager.Instance.Load<T>(path);

    /// <summary>All assets of that kind in a folder.</summary>
    public T[] LoadAll<T>(string path) where T : class => PDAManager.Instance.LoadAll<T>(path);
}
