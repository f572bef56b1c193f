using System.Collections;

namespace Ironveil.Client;

// Loads assets by path: from the patched bundles, or else from those that came with the program. Each one is loaded
// once.
public sealed partial class AssetBundleManager
{
    /// <summary>The folders that <see cref="LoadAll"/> supports.</summary>
    public enum ResourceLoad
    {
        Character = 0,
        Effect = 1,
        Images = 2,
        NoBundle = 3,
        Pooling = 4,
        Sound = 5,
        UI = 6,
        Weapon = 7,
        End = 8,
    }

    /// <summary>An asset that <see cref="PreLoad"/> loads.</summary>
    /// <param name="path">The name of its bundle.</param>
    /// <param name="type">The name of the asset's class.</param>
    public readonly record struct Asset_data(string path, string type);

    /// <summary>A cached asset.</summary>
    /// <param name="Path">In lower case.</param>
    public readonly record struct R_Object(string Path, object Object);

    /// <summary>The file of a single asset. It exists, and its name is the path with its extension.</summary>
    public sealed record Bundle(string Name, AssetSource Source)
    {
        public T? Load<T>() where T : class => Source.Load<T>(WithoutExtension(Name));
    }

    const string TestFolder = "./AssetBundles/Android/";

    /// <summary>Assets whose names contain one of these are not loaded with their folder.</summary>
    static readonly string[] NeverInBulk = [".controller", ".rendertexture", "capsulebox"];

    /// <summary>
    /// Whether scenes are loaded from a folder beside the program. Nothing sets this at the moment.
    /// </summary>
    public bool LocalBundleTestMode;

    /// <summary>The bundle of the scene that was loaded last.</summary>
    [NotStored] public Bundle? SceneTemp;

    /// <summary>Cached assets by the name of their class.</summary>
    readonly Dictionary<string, List<R_Object>> m_objectDicList = [];

    /// <summary>The open bundles by full name.</summary>
    readonly Dictionary<string, Bundle> openBundles = [];

    /// <summary>Bundles that were stored to be used again, by path. The game doesn't store any.</summary>
    readonly Dictionary<string, Bundle> AssetUnloadList = [];
    AssetSource? files;

    public T? Load<T>(string path) where T : class
    {
        var type = typeof(T).Name;
        if (FindCached(type, path) is { } known)
            return known as T;

        var asset = LoadFromFile<T>(type, path);
        if (asset is not null)
            CacheOf(type).Add(new R_Object(path.ToLowerInvariant(), asset));

        return asset;
    }

    /// <summary>Loads without using the cache.</summary>
    public T? LoadFromFile<T>(string typeName, string path) where T : class =>
        TempBundleName.TryGetValue(path.ToLowerInvariant(), out var name)
            ? Open(name)?.Load<T>()
            : Assets.Load<T>(path);

    /// <summary>
    /// Loads all assets of a folder into the cache. Only those that were already cached are returned. The game doesn't
    /// need the result.
    /// </summary>
    public List<T> LoadAllAsset<T>(string path) where T : class
    {
        var folder = path.ToLowerInvariant() + "/";
        var bundled = _newAssetBundles.Keys
            .Where(n => n[..(n.LastIndexOf('/') + 1)] == folder && !NeverInBulk.Any(n.Contains))
            .Select(WithoutExtension);
        var builtIn = Assets.BuiltIn.Paths.Where(p => p.StartsWith(folder, StringComparison.OrdinalIgnoreCase));
        var cached = new List<T>();
        foreach (var assetPath in _newAssetBundles.Count > 0 ? bundled : builtIn)
        {
            if (FindCached(typeof(T).Name, assetPath) is T asset)
                cached.Add(asset);
            else
                Load<T>(assetPath);
        }

        return cached;
    }

    /// <summary>Loads the sounds, models and effects of all folders into the cache.</summary>
    public void LoadAll()
    {
        foreach (var folder in Enum.GetValues<ResourceLoad>())
        {
            if (folder == ResourceLoad.Sound)
                LoadAllAsset<Sound>(folder.ToString());
            else if (folder is not (ResourceLoad.Images or ResourceLoad.UI or ResourceLoad.End))
                LoadAllAsset<SceneObject>(folder.ToString());
        }
    }

    /// <summary>
    /// Loads one asset into the cache and updates the loading screen. Only pictures and sounds are cached by
    /// their path without extension, as <see cref="Load{T}"/> expects.
    /// </summary>
    [Unused]
    public IEnumerator PreLoad(Asset_data data, LoadingUI ui)
    {
        if (Open(data.path) is not { } bundle)
            yield break;

        var (path, asset) = Path.GetExtension(data.path) switch
        {
            ".png" or ".jpg" or ".svg" => (WithoutExtension(data.path), bundle.Load<Sprite>()),
            ".mp3" or ".wav" or ".sound" => (WithoutExtension(data.path), bundle.Load<Sound>()),
            ".xml" => (data.path, bundle.Load<SceneObject>()),
            _ => (data.path, (object?)bundle.Load<TextAsset>()),
        };
        if (asset is not null && FindCached(data.type, path) is null)
        {
            CacheOf(data.type).Add(new R_Object(path.ToLowerInvariant(), asset));
            ui.LoadNowCount++;
            ui.Loading_Progress();
        }

        yield return null;
    }

    public Bundle? LoadedAssetBundle(string fileName) => openBundles.GetValueOrDefault(fileName);

    [Unused]
    public bool SceneFileChecker(string name) => FindScene(name) is not null;

    /// <summary>The scene always replaces the active one, whatever <paramref name="isAddtive"/> says.</summary>
    [Unused]
    public SceneLoad? LoadSceneFromAssetBundle(string sceneName, bool isAddtive)
    {
        if (FindScene(sceneName) is not { } bundle)
            return null;

        SceneTemp = bundle;
        var load = Scenes.LoadAsync(sceneName, bundle.Source);
        load.AllowActivation = true;
        return load;
    }

    /// <summary>Closes the bundle of a scene. Assets that were loaded from it stay.</summary>
    [Unused]
    public void SceneTempUnload()
    {
        SceneTemp?.Source.ClearCache();
        SceneTemp = null;
    }

    /// <summary>Stores a bundle for a path, unless there already is one.</summary>
    [Unused]
    public void BackUpAssetUnload(string path, Bundle bundle) => AssetUnloadList.TryAdd(path, bundle);

    /// <summary>Returns the bundle stored for a path and keeps it open.</summary>
    [Unused]
    public Bundle? ExcuteAssetUnload(string path) => AssetUnloadList.GetValueOrDefault(path.ToLowerInvariant());

    /// <summary>
    /// Opens the bundles that others need, up to the first one that is already open. Loading an asset opens its bundle
    /// anyway.
    /// </summary>
    [Unused]
    public void UnloadListLoad()
    {
        foreach (var name in AddDependencyList.TakeWhile(n => LoadedAssetBundle(n) is null))
            Open(name);
    }

    /// <summary>
    /// Connects all materials below an object to the game's shaders of the same names. This changes nothing, because a
    /// material always finds its shader by name.
    /// </summary>
    public static void ReAssignShader(SceneObject obj)
    {
        foreach (var material in obj.GetAllBelow<ModelRenderer>(includeHidden: true).SelectMany(r => r.Materials))
            ReAssignShader(material);
    }

    public static void ReAssignShader(Material material) =>
        material.Shader = Shader.Find(material.Shader)?.Name ?? material.Shader;

    [Unused]
    public static void LocalTestReAssignShader(SceneObject obj) => ReAssignShader(obj);

    object? FindCached(string type, string path) =>
        CacheOf(type).Find(a => a.Path.Equals(path, StringComparison.OrdinalIgnoreCase)).Object;

    List<R_Object> CacheOf(string type) =>
        m_objectDicList.TryGetValue(type, out var cache) ? cache : m_objectDicList[type] = [];

    Bundle? Open(string name)
    {
        if (LoadedAssetBundle(name) is null && FileChecker(name))
            openBundles[name] = new Bundle(name, files ??= new AssetSource(defaultPath));

        return LoadedAssetBundle(name);
    }

    Bundle? FindScene(string name)
    {
        var source = new AssetSource(LocalBundleTestMode ? TestFolder : defaultPath);
        return source.Find("scene/" + name, ".xml") is { } file ? new Bundle(file.Path + file.Extension, source) : null;
    }
}
