namespace Ironveil.Engine;

/// <summary>One file of an asset source.</summary>
public sealed record AssetFile(AssetSource Source, string Path, string FullName)
{
    public string Extension => System.IO.Path.GetExtension(FullName).ToLowerInvariant();

    public string ReadText() => File.ReadAllText(FullName);

    public byte[] ReadBytes() => File.ReadAllBytes(FullName);
}

/// <summary>
/// A folder of assets. Lookups use only the file list that was made when the folder was opened and ignore case, so a
/// name received over the network can't reach any other file.
/// </summary>
public sealed class AssetSource
{
    /// <summary>All sources that are still in use.</summary>
    static readonly List<WeakReference<AssetSource>> Opened = [];

    /// <summary>The files by their path without extension. Several may differ only in the extension.</summary>
    readonly Dictionary<string, List<AssetFile>> files = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<(Type, string), object?> loaded = [];

    public AssetSource(string folder)
    {
        Folder = Path.GetFullPath(folder);
        lock (Opened)
            Opened.Add(new WeakReference<AssetSource>(this));

        if (!Directory.Exists(Folder))
            return;

        foreach (var file in Directory.EnumerateFiles(Folder, "*", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal))
        {
            var path = Path.GetRelativePath(Folder, file).Replace('\\', '/');
            path = path[..^Path.GetExtension(path).Length];
            if (!files.TryGetValue(path, out var sameName))
                files[path] = sameName = [];

            sameName.Add(new AssetFile(this, path, file));
        }
    }

    public string Folder { get; }

    /// <summary>Paths without their extension, in a fixed order.</summary>
    public IEnumerable<string> Paths => files.Keys;

    /// <summary>All files, in the same order as <see cref="Paths"/>.</summary>
    public IEnumerable<AssetFile> Files => files.Values.SelectMany(f => f);

    /// <summary>
    /// The file at a path without extension. If there are several, the order of the extensions decides. Without any
    /// extensions, every file counts.
    /// </summary>
    public AssetFile? Find(string path, params ReadOnlySpan<string> extensions)
    {
        if (!files.TryGetValue(path, out var sameName))
            return null;

        foreach (var extension in extensions)
        {
            foreach (var file in sameName)
            {
                if (file.Extension == extension)
                    return file;
            }
        }

        return extensions.Length == 0 ? sameName[0] : null;
    }

    /// <summary>
    /// The asset at a path without extension, or null if it doesn't exist or can't be read. With a component class as
    /// the type, it returns that component of a template.
    /// </summary>
    public T? Load<T>(string path) where T : class
    {
        if (typeof(Component).IsAssignableFrom(typeof(T)))
            return Load<SceneObject>(path)?.GetBelow<T>(includeHidden: true);

        lock (loaded)
        {
            if (loaded.TryGetValue((typeof(T), path), out var known) && known is not EngineObject { IsDestroyed: true })
                return (T?)known;
        }

        T? asset = null;
        try
        {
            asset = Assets.Read<T>(this, path);
        }
        catch (Exception e)
        {
            Log.Error(e, $"asset {path}");
        }

        lock (loaded)
            loaded[(typeof(T), path)] = asset;

        return asset;
    }

    /// <summary>All assets of a type in a folder and its subfolders, in a fixed order.</summary>
    public T[] LoadAll<T>(string folder) where T : class
    {
        var start = folder.Length == 0 ? "" : folder.TrimEnd('/') + "/";
        return files.Keys.Where(p => p.StartsWith(start, StringComparison.OrdinalIgnoreCase))
            .Select(Load<T>).OfType<T>().ToArray();
    }

    /// <summary>
    /// Frees all loaded assets that nothing uses any more. This pauses the game for a moment, so it runs between two
    /// scenes.
    /// </summary>
    public static void ReleaseUnused()
    {
        var sources = new List<AssetSource>();
        lock (Opened)
        {
            Opened.RemoveAll(o => !o.TryGetTarget(out _));
            foreach (var opened in Opened)
            {
                if (opened.TryGetTarget(out var source))
                    sources.Add(source);
            }
        }

        JoinedModel.DropUnused();
        var references = sources.ConvertAll(s => s.HoldWeakly());
        GC.Collect();
        for (var i = 0; i < sources.Count; i++)
            sources[i].Restore(references[i]);

        Host.Current?.ReleaseMemory();
    }

    /// <summary>Empties the cache. Returns references that don't keep the assets in memory.</summary>
    List<((Type, string) Key, WeakReference Asset)> HoldWeakly()
    {
        lock (loaded)
        {
            var references = loaded.Select(l => (l.Key, new WeakReference(l.Value))).ToList();
            loaded.Clear();
            return references;
        }
    }

    /// <summary>Puts the assets that are still in use back into the cache.</summary>
    void Restore(List<((Type, string) Key, WeakReference Asset)> references)
    {
        lock (loaded)
        {
            foreach (var (key, asset) in references)
            {
                if (asset.Target is { } used)
                    loaded.TryAdd(key, used);
            }
        }
    }

    /// <summary>Drops the loaded assets, so that they are read from disk again.</summary>
    public void ClearCache()
    {
        lock (loaded)
            loaded.Clear();
    }
}
