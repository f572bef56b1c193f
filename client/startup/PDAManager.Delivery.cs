using System.Collections;

namespace Ironveil.Client;

// Downloads and loads the packs on the check list.
public partial class PDAManager
{
    /// <summary>The number of attempts before a request counts as failed.</summary>
    const int MaxAttempts = 3;

    /// <summary>Seconds until the request for a pack is repeated.</summary>
    const float RetryDelay = 1;

    /// <summary>Seconds until the request for the list of packs is repeated.</summary>
    const float ListRetryDelay = 5;

    /// <summary>The source of the packs.</summary>
    [NotStored] public IPackStore Store = null!;

    /// <summary>Running requests for packs, by name.</summary>
    [NotStored] public Dictionary<string, PackRequest> procList = [];

    /// <summary>The packs on the check list, and whether <see cref="DownloadAllPacks"/> has completed them.</summary>
    [NotStored] public Dictionary<string, bool> packList = [];

    /// <summary>Called when a download starts.</summary>
    [NotStored] public Action? startPatch;

    /// <summary>Called when a download has ended successfully.</summary>
    [NotStored] public Action? endPatch;

    /// <summary>True during a download, and still after one that has failed.</summary>
    [NotStored, Unused] public bool proc_Patching;

    /// <summary>The number of the pack being downloaded, starting at 1.</summary>
    [NotStored] public int requestCnt;

    string progressText = "";

    /// <summary>The result of loading the list of packs.</summary>
    public sealed class DownloadAssetPackInfo
    {
        /// <summary>In bytes.</summary>
        public long downloadSize;
        public List<string> downloadList = [];
        public PADError errorCode;

        public void AddDownloadList(string name, long size)
        {
            downloadList.Add(name);
            downloadSize += size;
        }
    }

    /// <summary>The result of <see cref="CheckAllReadyPacks"/>. Only the error is used.</summary>
    public sealed class DownloadAssetBundleInfo
    {
        [Unused] public long downloadSize;
        [Unused] public string downloadSizeStr = "";
        [Unused] public List<string> downloadList = [];
        [Unused] public List<long> assetpackSize = [];
        public PADError error;
    }

    protected override void WhenCreated() => Store = new FolderPackStore();

    /// <summary>The packs that the game needs, without duplicates.</summary>
    public List<string> MakeCheckList() => Store.CorePacks.Concat(ListedPacks).Distinct().ToList();

    string[] ListedPacks =>
        Load<TextAsset>("bundleNameList")?.Text.Split(',', StringSplitOptions.RemoveEmptyEntries) ?? [];

    public bool IsAllLoaded(IEnumerable<string> names) => names.All(assetBundles.ContainsKey);

    public static string GetDownloadSizeString(long size) => Math.Max(0, size) switch
    {
        > 1 << 30 => FormattableString.Invariant($"{size / (double)(1 << 30):#,0.##}G"),
        > 1 << 20 => FormattableString.Invariant($"{size / (double)(1 << 20):#,0.##}M"),
        > 1 << 10 => FormattableString.Invariant($"{size >> 10:#,0.##}K"),
        var bytes => FormattableString.Invariant($"{bytes:#,0.##}byte"),
    };

    /// <summary>
    /// The complete check at the start: downloads what is missing, if the player agrees, and loads everything.
    /// <paramref name="onFinish"/> is called exactly once, at the end.
    /// </summary>
    public IEnumerator Test_AssetPackDownload(Action<string, AssetBundle> onBundleComplete, Action<PADError> onFinish)
    {
        DownloadAssetPackInfo? packs = null;
        yield return Make_AssetPackDownloadList(info => packs = info, stopDownloading: true);
        if (packs is not { errorCode: PADError.NoError })
        {
            onFinish(packs?.errorCode ?? PADError.NullAssetPack);
            yield break;
        }

        if (packs.downloadSize > 0)
        {
            var result = PADError.NoError;
            yield return Download(packs, code => result = code);
            if (result != PADError.NoError)
            {
                onFinish(result);
                yield break;
            }
        }

        DownloadAssetBundleInfo? ready = null;
        yield return CheckAllReadyPacks(info => ready = info);
        if (ready is not { error: PADError.NoError })
        {
            onFinish(ready?.error ?? PADError.NullAssetBundle);
            yield break;
        }

        var names = MakeCheckList();
        if (IsAllLoaded(names))
        {
            onFinish(PADError.NoError);
            yield break;
        }

        onDownloadCompleteAssetBundle = onBundleComplete;
        yield return _Proc_LoadAssetLoop(names, onFinish);
    }

    IEnumerator Download(DownloadAssetPackInfo packs, Action<PADError> onComplete)
    {
        var isAccepted = false;
        yield return ShowDownloadRequestBox("DOWNLOAD AssePacks SIZE", GetDownloadSizeString(packs.downloadSize),
            answer => isAccepted = answer);
        if (!isAccepted)
        {
            onComplete(PADError.Canceled);
            yield break;
        }

        var screen = UIManager.instance.GetUI<DownloadUI>(true)!;
        screen.Recv_totalCount = packs.downloadList.Count;
        screen.OnOpen([]);
        startPatch?.Invoke();
        proc_Patching = true;
        var result = PADError.NoError;
        yield return Proc_DownloadAssetPacks(packs.downloadList, code => result = code);
        if (result == PADError.NoError)
        {
            proc_Patching = false;
            endPatch?.Invoke();
        }

        onComplete(result);
    }

    /// <summary>Finds the missing packs and their size.</summary>
    /// <param name="stopDownloading">Whether to stop downloads that are still running from before.</param>
    public IEnumerator Make_AssetPackDownloadList(Action<DownloadAssetPackInfo> onComplete, bool stopDownloading)
    {
        var names = MakeCheckList();
        for (var attempt = 1; ; attempt++)
        {
            var info = new DownloadAssetPackInfo();
            if (Store.GetAssetPackState(names) is not { } query)
            {
                info.errorCode = PADError.Fail_Request_AssetState;
                onComplete(info);
                yield break;
            }

            yield return Wait.For(query);
            if (!query.IsCompletedSuccessfully)
            {
                Log.Error(query.Exception!, "state of the asset packs");
                info.errorCode = FolderPackStore.ErrorOf(query.Exception!.GetBaseException());
                onComplete(info);
                yield break;
            }

            var missing = FindMissing(query.Result, stopDownloading);
            yield return AddSizes(info, missing);
            if (info.errorCode == PADError.NoError || attempt == MaxAttempts)
            {
                onComplete(info);
                yield break;
            }

            yield return Wait.Seconds(ListRetryDelay);
        }
    }

    /// <summary>
    /// Returns the packs to download. Removes those in an unknown state, and stops running downloads if requested.
    /// </summary>
    List<string> FindMissing(IReadOnlyList<(string Name, AssetPackStatus Status)> packs, bool stopDownloading)
    {
        List<string> NamesWith(params AssetPackStatus[] statuses) =>
            packs.Where(p => statuses.Contains(p.Status)).Select(p => p.Name).ToList();

        if (stopDownloading)
        {
            var running = NamesWith(AssetPackStatus.Downloading, AssetPackStatus.Transferring,
                AssetPackStatus.WaitingForWifi);
            Store.CancelDownload(running);
        }

        foreach (var unknown in NamesWith(AssetPackStatus.Unknown))
            Store.RemoveAssetPack(unknown);

        // The statuses are from before the stop, so the stopped downloads are in this list. A pack in transfer isn't,
        // because it is already downloaded, and the store is expected to install it in spite of the stop. The game's
        // own store never reports a running download or transfer.
        return packs.Where(p => p.Status is not (AssetPackStatus.Transferring or AssetPackStatus.Completed))
            .Select(p => p.Name)
            .ToList();
    }

    IEnumerator AddSizes(DownloadAssetPackInfo info, List<string> names)
    {
        foreach (var name in names)
        {
            var error = PADError.NetworkError;
            var size = 0L;
            if (Store.GetDownloadSize(name) is { } query)
            {
                yield return Wait.For(query);
                if (query.IsCompletedSuccessfully)
                    (error, size) = query.Result;
            }

            if (error != PADError.NoError)
            {
                info.errorCode = error;
                yield break;
            }

            info.AddDownloadList(name, size);
        }
    }

    /// <summary>
    /// Fills <see cref="packList"/>, after checking that the store can answer for each missing pack. A pack that is
    /// still missing is no error here. <see cref="_Proc_LoadAssetLoop"/> reports it.
    /// </summary>
    public IEnumerator CheckAllReadyPacks(Action<DownloadAssetBundleInfo> onComplete)
    {
        var info = new DownloadAssetBundleInfo();
        var names = MakeCheckList();
        foreach (var name in names)
        {
            if (Store.IsDownloaded(name) || Store.GetDownloadSize(name) is not { } query)
                continue;

            yield return Wait.For(query);
            // The game can start without a pack that the store doesn't have.
            var error = query.IsCompletedSuccessfully ? query.Result.Error : PADError.InternalError;
            if (error is PADError.NoError or PADError.BundleUnavailable)
                continue;

            info.error = error;
            onComplete(info);
            yield break;
        }

        packList = names.ToDictionary(n => n, _ => false);
        onComplete(info);
    }

    /// <summary>Asks the player. Refusing quits the game.</summary>
    public IEnumerator ShowDownloadRequestBox(string title, string size, Action<bool> onResult)
    {
        bool? answer = null;
        var question = UIManager.instance.GetUI<Popup_ReadyTextUI>(true)!;
        question.callback = isOK => answer = isOK;
        const bool hasOneButton = false;
        question.OnOpen([title, size, hasOneButton]);
        yield return Wait.Until(() => answer is not null);
        onResult(answer is true);
    }

    /// <summary>Downloads packs one after another and shows the progress.</summary>
    public IEnumerator Proc_DownloadAssetPacks(List<string> packs, Action<PADError> onComplete)
    {
        requestCnt = 1;
        var result = PADError.NoError;
        var attempt = 1;
        while (requestCnt <= packs.Count && result == PADError.NoError)
        {
            var name = packs[requestCnt - 1];
            var request = Store.RetrieveAssetPack(name);
            yield return ShowProgress(request, packs.Count);
            if (request.Error == PADError.BundleUnavailable && attempt < MaxAttempts)
            {
                attempt++;
                yield return Wait.Seconds(RetryDelay);
                continue;
            }

            if (request.Error != PADError.NoError)
            {
                result = request.Error;
                break;
            }

            yield return null;
            if (request.Status == AssetDeliveryStatus.Available)
            {
                requestCnt++;
                attempt = 1;
                continue;
            }

            yield return AskToRetry(name, code => result = code);
        }

        requestCnt = 1;
        yield return null;
        // Only loading sets this, but a download clears it as well.
        isRequesting = false;
        onComplete(result);
    }

    /// <summary>Called when a download has ended without a pack. Asks the player whether to try again.</summary>
    /// <param name="onError">Only called if the download isn't tried again.</param>
    IEnumerator AskToRetry(string name, Action<PADError> onError)
    {
        var info = new DownloadAssetPackInfo();
        yield return AddSizes(info, [name]);
        if (info.errorCode != PADError.NoError)
        {
            onError(info.errorCode);
            yield break;
        }

        var isAccepted = false;
        yield return ShowDownloadRequestBox("Re try download", GetDownloadSizeString(info.downloadSize),
            answer => isAccepted = answer);
        if (!isAccepted)
            onError(PADError.Canceled);
    }

    /// <summary>
    /// Loads packs that are on the device. Packs that aren't are skipped and reported at the end; any other error
    /// stops the loop.
    /// </summary>
    public IEnumerator _Proc_LoadAssetLoop(List<string> names, Action<PADError> onComplete)
    {
        isRequesting = true;
        requestCnt = 1;
        var result = PADError.NoError;
        foreach (var name in names.Where(n => !assetBundles.ContainsKey(n)).ToArray())
        {
            var request = Store.RetrieveAssetBundle(name);
            procList[name] = request;
            yield return ShowProgress(request, names.Count);
            procList.Remove(name);
            if (request.Error == PADError.NoError)
                AddAssetBundle(request.AssetBundle);
            else
                result = request.Error;

            if (request.Error is not (PADError.NoError or PADError.BundleUnavailable))
                break;

            requestCnt++;
        }

        requestCnt = 1;
        yield return null;
        isRequesting = false;
        onComplete(result);
    }

    /// <summary>Waits for a request and shows its progress on the download screen.</summary>
    IEnumerator ShowProgress(PackRequest request, int total)
    {
        var screen = UIManager.instance.GetUI<DownloadUI>(true)!;
        screen.SetDownloadGage(0);
        // Denied access doesn't end a running request.
        while (!request.IsDone && request.Error is (PADError.NoError or PADError.AccessDenied))
        {
            if (request.Status == AssetDeliveryStatus.WaitingForWifi)
            {
                yield return Wait.For(Store.ShowCellularDataConfirmation());
                yield return Wait.While(() => request.Status == AssetDeliveryStatus.WaitingForWifi && !request.IsDone);
                continue;
            }

            progressText = request.Status switch
            {
                AssetDeliveryStatus.Pending => "Ready",
                AssetDeliveryStatus.Retrieving or AssetDeliveryStatus.Available => "Downloading..",
                AssetDeliveryStatus.Loading => "Loading..",
                AssetDeliveryStatus.Failed => "Failed",
                _ => progressText,
            };
            screen.uiProgress.Value = $"{progressText} [{requestCnt}/{total}]";
            screen.SetDownloadGage(request.DownloadProgress * 100);
            yield return null;
        }
    }
}
