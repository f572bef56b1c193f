namespace Ironveil.Engine;

/// <summary>Loads scenes in the background. The old scene stays active until the new one replaces it.</summary>
public static class Scenes
{
    static SceneLoad? loading;

    public static Scene Active { get; private set; } = new("");

    /// <summary>Holds the objects that survive scene changes.</summary>
    public static Scene Persistent { get; private set; } = new("Persistent");

    /// <summary>
    /// Slow work that must finish before a scene can be shown, such as the lighting of a map. It runs on another
    /// thread while the old scene continues, and reports progress from 0 to 1.
    /// </summary>
    public static readonly List<Func<SceneObject[], IProgress<float>, Task>> Preparations = [];

    /// <summary>Starts to load the scene "Scenes/" + name, from a downloaded pack if one is given.</summary>
    public static SceneLoad LoadAsync(string name, AssetSource? source = null)
    {
        loading = new SceneLoad(name, source);
        return loading;
    }

    /// <summary>Loads a scene and waits until it is complete. For tests and tools.</summary>
    public static void LoadNow(string name, AssetSource? source = null)
    {
        var load = LoadAsync(name, source);
        load.FinishPreparing();
        ActivateLoaded();
    }

    /// <summary>Replaces the active scene with an empty one.</summary>
    public static void StartEmpty(string name) => Switch(new Scene(name), []);

    /// <summary>
    /// Runs at the end of each frame: activates the loading scene once it is ready and allowed to start.
    /// </summary>
    internal static void ActivateLoaded()
    {
        if (loading is not { IsReady: true, AllowActivation: true } ready)
            return;

        loading = null;
        World.Guard(() => Switch(new Scene(ready.Name), ready.Roots), "scene " + ready.Name);
        ready.Finish();
    }

    static void Switch(Scene next, SceneObject[] roots)
    {
        Active.DestroyAll();
        Active = next;
        Clock.SceneStart = Clock.Now;
        foreach (var root in roots)
        {
            next.Roots.Add(root);
            root.SetScene(next);
        }

        SceneObject.ShowTogether(roots);
    }

    internal static void MoveTo(SceneObject root, Scene scene)
    {
        if (root.Scene == scene)
            return;

        root.Scene?.Roots.Remove(root);
        scene.Roots.Add(root);
        root.SetScene(scene);
    }

    internal static IEnumerable<SceneObject> AllRoots() => Active.Roots.Concat(Persistent.Roots).ToArray();

    internal static SceneObject? FindShown(Func<SceneObject, bool> matches) =>
        FindShown(Active.Roots, matches) ?? FindShown(Persistent.Roots, matches);

    static SceneObject? FindShown(List<SceneObject> roots, Func<SceneObject, bool> matches)
    {
        for (var i = 0; i < roots.Count; i++)
        {
            if (FindShown(roots[i], matches) is { } found)
                return found;
        }

        return null;
    }

    static SceneObject? FindShown(SceneObject from, Func<SceneObject, bool> matches)
    {
        if (!from.IsShown)
            return null;

        if (matches(from))
            return from;

        var children = from.Transform.Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (FindShown(children[i].Owner, matches) is { } found)
                return found;
        }

        return null;
    }

    internal static void Reset()
    {
        loading = null;
        Active.DestroyAll();
        Persistent.DestroyAll();
        Active = new Scene("");
        Persistent = new Scene("Persistent");
    }
}
