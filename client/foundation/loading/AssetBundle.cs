namespace Ironveil.Client;

/// <summary>
/// Assets that came to the device as one pack: a folder that is laid out like content/. A full name is "assets/loads/"
/// and the path with its extension, all in lower case.
/// </summary>
public sealed class AssetBundle(string name, AssetSource source)
{
    public const string Root = "assets/loads/";

    readonly Dictionary<string, AssetFile> files = source.Files.ToDictionary(f => Root + f.Path.ToLowerInvariant() + f.Extension);

    public string Name => name;

    public AssetSource Source => source;

    /// <summary>In a fixed order.</summary>
    public IEnumerable<string> AssetNames => files.Keys;

    public IEnumerable<string> ScenePaths => files.Keys.Where(n => n.StartsWith(Root + "scenes/", StringComparison.Ordinal));

    public T? Load<T>(string fullName) where T : class =>
        files.TryGetValue(fullName, out var file) ? source.Load<T>(file.Path) : null;

    public T[] LoadAll<T>() where T : class => source.LoadAll<T>("");
}
