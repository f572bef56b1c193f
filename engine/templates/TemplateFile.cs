namespace Ironveil.Engine;

/// <summary>
/// A template that is being read: its named objects, and the connections that have to wait until all objects exist.
/// </summary>
public sealed class TemplateFile(AssetFile file)
{
    readonly Dictionary<string, SceneObject> named = [];
    readonly List<(TemplateNode Node, Action Work)> connections = [];
    readonly List<(TemplateNode Node, Action Work)> checks = [];

    public string FullName => file.FullName;

    public AssetSource Source => file.Source;

    internal void Add(SceneObject created) => named.TryAdd(created.Name, created);

    /// <summary>An object by its name, or one of its children: "Top/0".</summary>
    internal SceneObject? Find(string name)
    {
        if (named.TryGetValue(name, out var found))
            return found;

        if (name.Split('/') is not [var parentName, var childName])
            return null;

        var children = named.GetValueOrDefault(parentName)?.Transform.Children;
        return children?.FirstOrDefault(c => c.Owner.Name == childName)?.Owner;
    }

    /// <summary>Runs the work when all objects exist.</summary>
    internal void Connect(TemplateNode node, Action work) => connections.Add((node, work));

    /// <summary>Runs the work when everything is connected.</summary>
    internal void Check(TemplateNode node, Action work) => checks.Add((node, work));

    /// <param name="created">The top-level objects of the file.</param>
    internal void Finish(params ReadOnlySpan<SceneObject> created)
    {
        foreach (var (node, work) in connections)
            Run(node, work);

        foreach (var root in created)
        {
            foreach (var component in root.GetAllBelow<Component>(includeHidden: true))
                Prepare(component);
        }

        foreach (var (node, work) in checks)
            Run(node, work);
    }

    void Prepare(Component component)
    {
        try
        {
            component.WhenTemplateRead();
        }
        catch (Exception e)
        {
            TemplateReader.Report(FullName, 0, $"{component.GetType().Name} on {component.Name}: {e.Message}");
        }
    }

    static void Run(TemplateNode node, Action work)
    {
        try
        {
            work();
        }
        catch (Exception e)
        {
            node.Report((e as System.Reflection.TargetInvocationException)?.InnerException?.Message ?? e.Message);
        }
    }
}
