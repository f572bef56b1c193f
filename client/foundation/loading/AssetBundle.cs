namespace Ironveil.Client;

/// <summary>
/// An asset pack on the device: a folder with the same layout as content/. The full name of an asset is
/// "assets/loads/" plus its path with extension, in lower case.
/// </summary>
public sealed class AssetBundle(string name, AssetSource source)
{
    public const string Root = "assets/loads/";

    readonly Dictionary<string, AssetFile> files =
        source.Files.ToDictionary(f => Root + f.Path.ToLowerInvariant() + f.Extension);

    public string Name => name;

    public AssetSource Source => source;

    /// <summary>In a fixed order.</summary>
    public IEnumerable<string> AssetNames => files.Keys;

    public IEnumerable<string> ScenePaths =>
        files.Keys.Where(n => n.StartsWith(Root + "scenes/", StringComparison.Ordinal));

    public T? Load<T>(string fullName) where T : class =>
        files.TryGetValue(fullName, out var file) ? source.Load<T>(file.Path) : null;

    public T[] LoadAll<T>() where T : class => source.LoadAll<T>("");
}
