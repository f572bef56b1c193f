namespace Ironveil.Client;

/// <summary>
/// The asset packs on this device. If the path of an asset starts with the name of a loaded pack, it is only searched
/// in that pack. All others are built in.
/// </summary>
public partial class PDAManager : MonoSingleTon<PDAManager>
{
    /// <summary>The file extension of scenes.</summary>
    const string SceneExtension = ".xml";

    /// <summary>Called for every loaded pack, with its name.</summary>
    [NotStored] public Action<string, AssetBundle>? onDownloadCompleteAssetBundle;

    /// <summary>The loaded packs by name.</summary>
    [NotStored] public Dictionary<string, AssetBundleInfo> assetBundles = [];

    /// <summary>Whether packs are being loaded.</summary>
    [NotStored] public bool isRequesting;

    public T? Load<T>(string filePath) where T : class
    {
        var path = filePath.ToLowerInvariant();
        return assetBundles.TryGetValue(BundleName(path), out var bundle)
            ? bundle.LoadAssetFromBundleMap<T>(AssetBundle.Root + path)
            : Assets.Load<T>(filePath);
    }

    public T[] LoadAll<T>(string bundleName) where T : class =>
        assetBundles.TryGetValue(bundleName.ToLowerInvariant(), out var info) && info.bundle is { } bundle
            ? bundle.LoadAll<T>()
            : Assets.LoadAll<T>(bundleName);

    /// <summary>Adds a loaded pack. If there is already one of that name, it is kept.</summary>
    public void AddAssetBundle(AssetBundle? bundle)
    {
        if (bundle is null || assetBundles.ContainsKey(bundle.Name))
            return;

        var info = new AssetBundleInfo { bundleName = bundle.Name, bundle = bundle };
        info.RefreshBundleMap();
        assetBundles.Add(bundle.Name, info);
        onDownloadCompleteAssetBundle?.Invoke(bundle.Name, bundle);
    }

    /// <summary>The path of a scene in the pack "scenes"; empty if it isn't there.</summary>
    public string Get_BundleScenePath(string SceneName)
    {
        var wanted = SceneName + SceneExtension;
        return Scenes?.ScenePaths.FirstOrDefault(p =>
            p[(p.LastIndexOf('/') + 1)..].Equals(wanted, StringComparison.OrdinalIgnoreCase)) ?? "";
    }

    public SceneLoad LoadSceneAsync(string SceneName) =>
        Engine.Scenes.LoadAsync(SceneName, Get_BundleScenePath(SceneName).Length > 0 ? Scenes!.Source : null);

    public void LoadScene(string SceneName) =>
        Engine.Scenes.LoadNow(SceneName, Get_BundleScenePath(SceneName).Length > 0 ? Scenes!.Source : null);

    AssetBundle? Scenes => assetBundles.GetValueOrDefault("scenes")?.bundle;

    /// <summary>The first folder of a path, which may be the name of a pack.</summary>
    static string BundleName(string path)
    {
        const string noPack = "null";
        var end = path.IndexOf('/');
        return end >= 0 ? path[..end] : noPack;
    }

    /// <summary>A loaded pack, with a map from asset names without extension to complete names.</summary>
    public class AssetBundleInfo
    {
        [Unused] public string bundleName = "";
        public AssetBundle? bundle;
        public readonly Dictionary<string, string> bundleMap = [];

        /// <summary>If two names only differ in their extension, the first one is used.</summary>
        public void RefreshBundleMap()
        {
            if (bundle is null)
                return;

            bundleMap.Clear();
            foreach (var name in bundle.AssetNames)
                bundleMap.TryAdd(name[..name.LastIndexOf('.')], name);
        }

        public T? LoadAssetFromBundleMap<T>(string bundlePath) where T : class =>
            bundleMap.TryGetValue(bundlePath, out var name) ? bundle?.Load<T>(name) : null;
    }
}
