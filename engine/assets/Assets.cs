namespace Ironveil.Engine;

/// <summary>The plain text of a file: a table, a word list, settings.</summary>
public sealed record TextAsset(string Name, string Text);

/// <summary>The assets that ship with the program, and the readers for each kind of asset.</summary>
public static class Assets
{
    sealed record Reader(
        string[] Extensions, Func<AssetFile, object?> Read, Func<AssetFile, string, object?>? ReadPart);

    static readonly Dictionary<Type, Reader> Readers = [];

    static AssetSource? builtIn;

    static Assets()
    {
        AddReader([".csv", ".txt", ".json", ".xml"], f => new TextAsset(Path.GetFileName(f.Path), f.ReadText()));
        AddReader([".xml"], TemplateReader.Read);
        AddReader([".svg", ".png", ".jpg"], Sprite.Read, Sprite.ReadPart);
        AddReader([".model"], Model.Read);
        AddReader([".fit"], Fit.Read);
        AddReader([".material"], Material.Read);
        AddReader([".shader"], Shader.Read);
        AddReader([".animator"], AnimatorController.Read);
        AddReader([".map"], MapFile.Read);
        AddReader([".sound"], Sound.Read);
    }

    /// <summary>
    /// The folder content/ beside the program. During development it is the nearest one in a parent folder.
    /// </summary>
    public static AssetSource BuiltIn
    {
        get => builtIn ??= new AssetSource(FindContent());
        internal set => builtIn = value;
    }

    /// <param name="readPart">
    /// For files that hold several assets: "Icons/back" is the part "back" of the file Icons, unless a folder Icons
    /// has it.
    /// </param>
    public static void AddReader<T>(string[] extensions, Func<AssetFile, T?> read,
        Func<AssetFile, string, T?>? readPart = null) where T : class =>
        Readers[typeof(T)] = new Reader(extensions, read, readPart);

    public static T? Load<T>(string path) where T : class => BuiltIn.Load<T>(path);

    public static T[] LoadAll<T>(string folder) where T : class => BuiltIn.LoadAll<T>(folder);

    internal static T? Read<T>(AssetSource source, string path) where T : class
    {
        if (!Readers.TryGetValue(typeof(T), out var reader))
            throw new InvalidOperationException($"no reader for assets of type {typeof(T).Name}");

        if (source.Find(path, reader.Extensions) is { } file)
            return (T?)reader.Read(file);

        // The path may name a part of a file that holds several assets.
        var slash = path.LastIndexOf('/');
        if (slash <= 0 || reader.ReadPart is null)
            return null;

        var parentFile = source.Find(path[..slash], reader.Extensions);
        return parentFile is null ? null : (T?)reader.ReadPart(parentFile, path[(slash + 1)..]);
    }

    /// <summary>New top-level objects of a scene; an empty array if the scene doesn't exist.</summary>
    internal static SceneObject[] LoadScene(string name, AssetSource source) =>
        TemplateReader.FindScene(source, name) is { } file ? TemplateReader.ReadScene(file) : [];

    static string FindContent()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
        {
            var content = Path.Combine(folder.FullName, "content");
            if (File.Exists(Path.Combine(content, "settings.json")))
                return content;
        }

        throw new DirectoryNotFoundException("no folder content/ with a settings.json beside the program or above it");
    }
}
