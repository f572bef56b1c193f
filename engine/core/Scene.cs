namespace Ironveil.Engine;

/// <summary>A set of objects that is loaded and unloaded together.</summary>
public sealed class Scene(string name)
{
    public string Name { get; } = name;

    internal readonly List<SceneObject> Roots = [];

    internal int RootIndex(SceneObject target) => Roots.IndexOf(target);

    internal void DestroyAll()
    {
        foreach (var root in Roots.ToArray())
            root.DestroyNow();

        Roots.Clear();
    }
}
