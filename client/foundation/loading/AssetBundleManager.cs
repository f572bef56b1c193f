using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>
/// Updates the device's bundles from a folder on a web server, and loads assets from them. Nothing starts this at the
/// moment, because start-up uses asset packs instead. The first step is <see cref="proc_check_assetBundle"/>.
/// </summary>
[Unused]
public sealed partial class AssetBundleManager : MonoSingleTon<AssetBundleManager>
{
    /// <summary>The name of the manifest.</summary>
    const string Platform = "Android";

    /// <summary>The extension of the manifest's readable copy.</summary>
    const string manifest = ".manifest";

    /// <summary>The file with the sizes of the bundles.</summary>
    const string customfile = "customData.txt";

    const int SizeListAttempts = 10, DownloadAttempts = 5;
    const int DownloadText = 2100;
    const int Mebibyte = 1 << 20;

    /// <summary>Seconds before a failed download is repeated.</summary>
    const float RetryDelay = 1;

    static readonly TimeSpan SizeListTimeout = TimeSpan.FromSeconds(3), DownloadTimeout = TimeSpan.FromMinutes(5);

    /// <summary>The server's folder, ending in a slash.</summary>
    [NotStored] public string aw_Server = "";

    /// <summary>The address of the manifest on the server.</summary>
    [NotStored, Unused] public string aw_Server_URL_path = "";

    /// <summary>The bundles on the device, by full name.</summary>
    readonly OrderedDictionary<string, AssetbundleInfo> _oldAssetBundles = [];

    /// <summary>The bundles on the server, by full name.</summary>
    readonly OrderedDictionary<string, AssetbundleInfo> _newAssetBundles = [];

    /// <summary>The bundles to download, by full name.</summary>
    readonly OrderedDictionary<string, AssetbundleInfo> _cashedAssetBundles = [];
    readonly Dictionary<string, FileSizeInfo> _cashedAssetSizes = [];

    /// <summary>The full name for a name without extension.</summary>
    readonly Dictionary<string, string> TempBundleName = [];

    /// <summary>The bundles that others need. Only <see cref="UnloadListLoad"/> reads this.</summary>
    readonly List<string> AddDependencyList = [];

    /// <summary>
    /// Saved on the device after the last bundle has arrived, so that an interrupted patch is repeated.
    /// </summary>
    byte[]? serverManifest;
    float _downloadSize;

    /// <summary>The number of bundles downloaded so far.</summary>
    int c_count;

    static string defaultPath => Path.Combine(App.DataFolder, "bundles");

    static UIManager Screens => UIManager.instance;

    public void AssetBundle_Connect_URL_Setting(string path) => aw_Server_URL_path = path;

    public bool FileChecker(string fileName) =>
        AssetbundleInfo.IsSafe(fileName) && File.Exists(UtillPathSetting(fileName));

    /// <summary>A size in whole mebibytes, such as "3.0/MB".</summary>
    [Unused]
    public static string byteLenghCalcurator(int length) =>
        (length / Mebibyte).ToString("F1", CultureInfo.InvariantCulture) + "/MB";

    /// <summary>Ends with the question whether to download, with the sign-in screen, or with a message.</summary>
    /// <param name="url">The address of the manifest.</param>
    public IEnumerator proc_check_assetBundle(string url)
    {
        AssetBundle_Connect_URL_Setting(url);
        aw_Server = url[..(url.LastIndexOf('/') + 1)];
        _cashedAssetBundles.Clear();
        serverManifest = null;
        var hasSizes = false;
        yield return LoadFromSizeText(aw_Server + customfile, isRead => hasSizes = isRead);
        if (hasSizes)
            yield return LoadFromCacheOrDownload(url);

        if (serverManifest is null)
        {
            ShowFailure();
            yield break;
        }

        LoadFromLocal();
        yield return patchCheck();
    }

    /// <summary>Called when the player has agreed to download.</summary>
    public void DownloadStart()
    {
        // The connection isn't needed during the download. Signing in opens a new one.
        Screens.GetUI<TitleUI>(true)?.net_disconnect = true;
        GameNet.TCP?.Disconnect();
        // Assets that were loaded before may be replaced.
        m_objectDicList.Clear();
        c_count = 0;
        foreach (var bundle in _cashedAssetBundles.Values.ToArray())
            StartRoutine(SaveAndDownload(bundle));
    }

    IEnumerator LoadFromSizeText(string address, Action<bool> completion)
    {
        var isRead = false;
        yield return Fetch(address, SizeListAttempts, pause: 0, SizeListTimeout, list =>
        {
            FilesizeListSetting(Web.ToText(list).Split('\n'));
            isRead = Save(customfile, list);
        });
        completion(isRead);
    }

    /// <summary>Downloads the server's manifest.</summary>
    IEnumerator LoadFromCacheOrDownload(string url) =>
        Fetch(url, DownloadAttempts, RetryDelay, DownloadTimeout, TakeManifest);

    /// <summary>Finds bundles that are new, changed or missing, and asks the player before downloading them.</summary>
    IEnumerator patchCheck()
    {
        foreach (var (name, bundle) in _newAssetBundles)
        {
            if (!FileChecker(name) || _oldAssetBundles.GetValueOrDefault(name)?.hash != bundle.hash)
                _cashedAssetBundles[name] = bundle;
        }

        if (_cashedAssetBundles.Count > 0)
            DownloadDecide();
        else
            yield return EndCloseTimeWait();
    }

    /// <summary>Reads lines with a path, a colon and a size in bytes. The first line for a path counts.</summary>
    /// <exception cref="FormatException">A line has another format.</exception>
    void FilesizeListSetting(string[] lines)
    {
        _cashedAssetSizes.Clear();
        foreach (var line in lines.Where(l => l.Trim().Length > 0))
        {
            if (line.Split(':', 2) is not [var path, var sizeText]
                || !long.TryParse(sizeText, CultureInfo.InvariantCulture, out var size))
                throw new FormatException("not a size: " + line);

            path = path.Replace('\\', '/');
            _cashedAssetSizes.TryAdd(path, new FileSizeInfo(path, size));
        }
    }

    void TakeManifest(byte[] file)
    {
        var bundles = AssetbundleInfo.ReadManifest(Web.ToText(file));
        _newAssetBundles.Clear();
        TempBundleName.Clear();
        foreach (var bundle in bundles)
        {
            var isNew = TempBundleName.TryAdd(WithoutExtension(bundle.bundle).ToLowerInvariant(), bundle.bundle);
            if (!isNew)
                continue;

            _newAssetBundles[bundle.bundle] = bundle;
            AddDependencyList.AddRange([.. bundle.dependency.Except(AddDependencyList)]);
        }

        serverManifest = file;
    }

    /// <summary>Reads the manifest on the device. If there is no readable one, everything is downloaded.</summary>
    void LoadFromLocal()
    {
        _oldAssetBundles.Clear();
        try
        {
            if (!FileChecker(Platform))
                return;

            foreach (var bundle in AssetbundleInfo.ReadManifest(File.ReadAllText(UtillPathSetting(Platform))))
                _oldAssetBundles.TryAdd(bundle.bundle, bundle);
        }
        catch (Exception e) when (e is IOException or FormatException)
        {
            Log.Warning("manifest on this device: " + e.Message);
        }
    }

    /// <summary>Asks the player whether to download the bundles, and shows their size.</summary>
    void DownloadDecide()
    {
        _downloadSize = 0;
        foreach (var (name, bundle) in _cashedAssetBundles)
        {
            bundle.downloadSize = _cashedAssetSizes.GetValueOrDefault(name)?.size ?? 0;
            _downloadSize += bundle.downloadSize;
        }

        Screens.CloseIfOpen(eUItype.TitleUI);
        Screens.Open<DownloadUI>();
        Screens.GetUI<DownloadUI>(true)?.Recv_totalCount = _cashedAssetBundles.Count;
        pop_open(DownloadText, $"{(int)(_downloadSize / Mebibyte)}/MB", hasOneButton: false, DownloadStart);
    }

    static void pop_open(int title, string text, bool hasOneButton, Action confirmed)
    {
        var box = Screens.GetUI<Popup_ReadyTextUI>(true);
        box?.OnOpen([TLanguageManager.GetText(title), text, hasOneButton]);
        box?.callback = isOK =>
        {
            if (isOK)
                confirmed();
        };
    }

    /// <summary>Tells the player that the servers can't be reached, and quits: the game needs the patch.</summary>
    static void ShowFailure() =>
        pop_open(Texts.Notice, TLanguageManager.GetText(Texts.CantReachServers), hasOneButton: true, App.Quit);

    IEnumerator SaveAndDownload(AssetbundleInfo bundle)
    {
        var isSaved = false;
        var address = aw_Server + string.Join('/', bundle.bundle.Split('/').Select(Uri.EscapeDataString));
        yield return Fetch(address, DownloadAttempts, RetryDelay, DownloadTimeout, file =>
        {
            if (!bundle.Fits(file))
                throw new FormatException("it is not what the manifest describes");

            isSaved = Save(bundle.bundle, file);
        });
        if (!isSaved)
        {
            ShowFailure();
            yield break;
        }

        Screens.GetUI<DownloadUI>(true)?.SetCountDownloadGage();
        c_count++;
        yield return CheckDownLoad();
    }

    /// <summary>Finishes the patch after the last bundle.</summary>
    IEnumerator CheckDownLoad()
    {
        if (c_count == _cashedAssetBundles.Count)
            yield return EndCloseTimeWait();
    }

    /// <summary>Stores the manifest of the complete patch and continues with the sign-in screen.</summary>
    IEnumerator EndCloseTimeWait()
    {
        _cashedAssetBundles.Clear();
        files = null;
        openBundles.Clear();
        yield return ManifestChange();
        yield return Wait.Seconds(0.1);
        Screens.CloseIfOpen(eUItype.DownloadUI);
        Screens.RefreshResource();
        Screens.GetUI<TitleUI>(true)?.Next();
    }

    IEnumerator ManifestChange()
    {
        Save(Platform, serverManifest!);
        yield return Fetch(aw_Server + Platform + manifest, attempts: 1, pause: 0, SizeListTimeout,
            text => Save(Platform + manifest, text));
    }

    /// <param name="take">Receives the answer. A <see cref="FormatException"/> counts as a failed attempt.</param>
    static IEnumerator Fetch(string address, int attempts, float pause, TimeSpan timeout, Action<byte[]> take)
    {
        for (; attempts > 0; attempts--)
        {
            var request = Web.Fetch(address, timeout);
            yield return Wait.For(request);
            try
            {
                take(request.GetAwaiter().GetResult());
                yield break;
            }
            catch (Exception e) when (e is FormatException or HttpRequestException or OperationCanceledException)
            {
                Log.Warning($"{address}: {e.Message}");
            }

            yield return Wait.Seconds(pause);
        }
    }

    /// <summary>
    /// Writes a new file and then replaces the old one, so that a crash always leaves one complete file.
    /// </summary>
    static bool Save(string name, byte[] file)
    {
        var target = UtillPathSetting(name);
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.WriteAllBytes(target + ".new", file);
            File.Move(target + ".new", target, overwrite: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"can't write {target}: {e.Message}");
            return false;
        }
    }

    /// <summary>The path of a file on the device. Its name, which can contain folders, becomes lower case.</summary>
    static string UtillPathSetting(string name) => Path.Combine(defaultPath, name.ToLowerInvariant());

    static string WithoutExtension(string name)
    {
        var dot = name.LastIndexOf('.');
        return dot >= 0 ? name[..dot] : name;
    }
}
