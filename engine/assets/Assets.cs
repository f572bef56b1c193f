namespace Ironveil.Engine;

/// <summary>A file as it is: tables, word lists, settings.</summary>
public sealed record TextAsset(string Name, string Text);

/// <summary>The assets beside the program, and how each kind of asset is read.</summary>
public static class Assets
{
    static readonly Dictionary<Type, (string[] Extensions, Func<AssetFile, object?> Read, Func<AssetFile, string, object?>? ReadPart)> Readers = [];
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

    /// <summary>The folder content/ beside the program, or the nearest one above it while developing.</summary>
    public static AssetSource BuiltIn
    {
        get => builtIn ??= new AssetSource(FindContent());
        internal set => builtIn = value;
    }

    /// <param name="readPart">
    /// For files that hold many assets: "Icons/back" is the part "back" of the file Icons, unless a folder has it.
    /// </param>
    public static void AddReader<T>(string[] extensions, Func<AssetFile, T?> read, Func<AssetFile, string, T?>? readPart = null) where T : class =>
        Readers[typeof(T)] = (extensions, read, readPart);

    public static T? Load<T>(string path) where T : class => BuiltIn.Load<T>(path);

    public static T[] LoadAll<T>(string folder) where T : class => BuiltIn.LoadAll<T>(folder);

    internal static T? Read<T>(AssetSource source, string path) where T : class
    {
        if (!Readers.TryGetValue(typeof(T), out var reader))
            throw new InvalidOperationException($"nothing reads assets of type {typeof(T).Name}");

        if (source.Find(path, reader.Extensions) is { } file)
            return (T?)reader.Read(file);

        var slash = path.LastIndexOf('/');
        return slash > 0 && reader.ReadPart is { } readPart && source.Find(path[..slash], reader.Extensions) is { } whole
            ? (T?)readPart(whole, path[(slash + 1)..])
            : null;
    }

    /// <summary>Fresh top objects of a scene; none when there is no such scene.</summary>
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
