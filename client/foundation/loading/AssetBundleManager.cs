using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

/// <summary>
/// Brings the device's bundles up to date from a folder on a web server, and loads assets from them. It is a second way
/// beside the asset packs, which the start-up uses; it begins with <see cref="proc_check_assetBundle"/>.
/// </summary>
public sealed partial class AssetBundleManager : MonoSingleTon<AssetBundleManager>
{
    /// <summary>Name of the manifest; a copy for people to read has <see cref="manifest"/> behind it.</summary>
    const string Platform = "Android", manifest = ".manifest";

    /// <summary>The size list.</summary>
    const string customfile = "customData.txt";

    const int SizeListAttempts = 10, DownloadAttempts = 5;
    const int DownloadText = 2100, FailedText = 2043;
    const int Mebibyte = 1 << 20;

    /// <summary>Seconds before a failed download is tried again.</summary>
    const float Pause = 1;

    static readonly TimeSpan SizeListPatience = TimeSpan.FromSeconds(3), DownloadPatience = TimeSpan.FromMinutes(5);

    /// <summary>The server's folder, with its last slash, and the address of the manifest in it.</summary>
    [NotStored] public string aw_Server = "", aw_Server_URL_path = "";

    /// <summary>By full name: what the device has, what the server has, and what is to be fetched.</summary>
    readonly OrderedDictionary<string, AssetbundleInfo> _oldAssetBundles = [], _newAssetBundles = [], _cashedAssetBundles = [];
    readonly Dictionary<string, FileSizeInfo> _cashedAssetSizes = [];

    /// <summary>The full name for a name without extension.</summary>
    readonly Dictionary<string, string> TempBundleName = [];
    readonly List<string> AddDependencyList = [];

    /// <summary>Becomes the device's own when the last bundle is there: a patch that breaks off is made again.</summary>
    byte[]? serverManifest;
    float _downloadSize;
    int c_count;

    static string defaultPath => Path.Combine(App.DataFolder, "bundles");

    static UIManager Screens => UIManager.instance;

    public void AssetBundle_Connect_URL_Setting(string path) => aw_Server_URL_path = path;

    public bool FileChecker(string fileName) => AssetbundleInfo.IsSafe(fileName) && File.Exists(UtillPathSetting(fileName));

    public static string byteLenghCalcurator(int length) => (length / Mebibyte).ToString("F1", CultureInfo.InvariantCulture) + "/MB";

    /// <summary>Ends with the question whether to download, with the sign-in screen, or with a message.</summary>
    /// <param name="url">Address of the manifest.</param>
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
            TellFailure();
            yield break;
        }

        LoadFromLocal();
        yield return patchCheck();
    }

    /// <summary>The player has agreed.</summary>
    public void DownloadStart()
    {
        Screens.GetUI<TitleUI>(true)?.net_disconnect = true;
        GameNet.TCP?.Disconnect();
        m_objectDicList.Clear();
        c_count = 0;
        foreach (var bundle in _cashedAssetBundles.Values.ToArray())
            StartRoutine(SaveAndDownload(bundle));
    }

    IEnumerator LoadFromSizeText(string address, Action<bool> completion)
    {
        var isRead = false;
        yield return Fetch(address, SizeListAttempts, 0, SizeListPatience, list =>
        {
            FilesizeListSetting(Web.ToText(list).Split('\n'));
            isRead = Save(customfile, list);
        });
        completion(isRead);
    }

    IEnumerator LoadFromCacheOrDownload(string url) => Fetch(url, DownloadAttempts, Pause, DownloadPatience, TakeManifest);

    /// <summary>Lists what is new, changed or lost on the device, and asks before it fetches that.</summary>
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

    /// <summary>Lines of a path, a colon and its bytes. The first line for a path counts.</summary>
    /// <exception cref="FormatException">A line is none of that.</exception>
    void FilesizeListSetting(string[] lines)
    {
        _cashedAssetSizes.Clear();
        foreach (var line in lines.Where(l => l.Trim().Length > 0))
        {
            if (line.Split(':', 2) is not [var path, var count] || !long.TryParse(count, CultureInfo.InvariantCulture, out var size))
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
        foreach (var bundle in bundles.Where(b => TempBundleName.TryAdd(WithoutExtension(b.bundle).ToLowerInvariant(), b.bundle)))
        {
            _newAssetBundles[bundle.bundle] = bundle;
            AddDependencyList.AddRange([.. bundle.dependency.Except(AddDependencyList)]);
        }

        serverManifest = file;
    }

    /// <summary>A device without a manifest that can be read fetches everything.</summary>
    void LoadFromLocal()
    {
        _oldAssetBundles.Clear();
        try
        {
            foreach (var bundle in FileChecker(Platform) ? AssetbundleInfo.ReadManifest(File.ReadAllText(UtillPathSetting(Platform))) : [])
                _oldAssetBundles.TryAdd(bundle.bundle, bundle);
        }
        catch (Exception e) when (e is IOException or FormatException)
        {
            Log.Warning("the device's manifest: " + e.Message);
        }
    }

    void DownloadDecide()
    {
        _downloadSize = 0;
        foreach (var (name, bundle) in _cashedAssetBundles)
            _downloadSize += bundle.downloadSize = _cashedAssetSizes.GetValueOrDefault(name)?.size ?? 0;

        Screens.CloseIfOpen(eUItype.TitleUI);
        Screens.OpenUI(eUItype.DownloadUI, false, false);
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

    /// <summary>There is no way on without the patch.</summary>
    static void TellFailure() => pop_open(Texts.Notice, TLanguageManager.GetText(FailedText), hasOneButton: true, App.Quit);

    IEnumerator SaveAndDownload(AssetbundleInfo bundle)
    {
        var isSaved = false;
        var address = aw_Server + string.Join('/', bundle.bundle.Split('/').Select(Uri.EscapeDataString));
        yield return Fetch(address, DownloadAttempts, Pause, DownloadPatience, file =>
            isSaved = bundle.Fits(file) ? Save(bundle.bundle, file) : throw new FormatException("it is not what the manifest describes"));
        if (!isSaved)
        {
            TellFailure();
            yield break;
        }

        Screens.GetUI<DownloadUI>(true)?.SetCountDownloadGage();
        c_count++;
        yield return CheckDownLoad();
    }

    /// <summary>The patch ends with its last bundle.</summary>
    IEnumerator CheckDownLoad()
    {
        if (c_count == _cashedAssetBundles.Count)
            yield return EndCloseTimeWait();
    }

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
        yield return Fetch(aw_Server + Platform + manifest, 1, 0, SizeListPatience, text => Save(Platform + manifest, text));
    }

    /// <param name="take">Gets the answer; a <see cref="FormatException"/> from it counts as a failed attempt.</param>
    static IEnumerator Fetch(string address, int attempts, float pause, TimeSpan patience, Action<byte[]> take)
    {
        for (; attempts > 0; attempts--)
        {
            var request = Web.Fetch(address, patience);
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

    /// <summary>Writes beside the old file and replaces it, so that a crash leaves one of the two whole.</summary>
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

    /// <summary>Where a file lies on the device. Only its name is made lower case: the folder is the system's.</summary>
    static string UtillPathSetting(string name) => Path.Combine(defaultPath, name.ToLowerInvariant());

    static string WithoutExtension(string name) => name.LastIndexOf('.') is var dot and >= 0 ? name[..dot] : name;
}
