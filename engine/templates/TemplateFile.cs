namespace Ironveil.Engine;

/// <summary>A template while it is read: its named objects, and what can only be connected when all are there.</summary>
public sealed class TemplateFile(AssetFile file)
{
    readonly Dictionary<string, SceneObject> named = [];
    readonly List<Action> later = [];

    public string FullName => file.FullName;

    public AssetSource Source => file.Source;

    internal void Add(SceneObject made) => named.TryAdd(made.Name, made);

    internal SceneObject? Find(string name) => named.GetValueOrDefault(name);

    internal void Later(Action connect) => later.Add(connect);

    internal void Finish()
    {
        foreach (var connect in later)
            connect();
    }
}
