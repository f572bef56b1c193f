using System.Collections;

namespace Ironveil.Client;

// Packs that are downloaded and loaded on demand, outside start-up. The game doesn't do this yet.
public partial class PDAManager
{
    public enum ePDAState
    {
        NotInitialize = 0,
        CheckPacks = 1,
        DownloadPacks = 2,
        OnComplete = 3,
    }

    [NotStored] public ePDAState state;
    [NotStored] public Action<ePDAState>? cb_onComplete;

    /// <summary>The number of packs that <see cref="DownloadAllPacks"/> has completed.</summary>
    [NotStored] public int downloadCnt;

    [Unused]
    public bool isCompletePack => packList.Values.All(isComplete => isComplete);

    public void Init(Action<ePDAState> callback)
    {
        cb_onComplete = callback;
        downloadCnt = 0;
        state = ePDAState.CheckPacks;
    }

    public void Proc_PDA(ePDAState next)
    {
        state = next == ePDAState.NotInitialize ? ePDAState.CheckPacks : next;
        if (state == ePDAState.OnComplete)
            OnComplete();
    }

    public void OnComplete() => cb_onComplete?.Invoke(state);

    /// <summary>
    /// Downloads packs without asking. To have the callback of <see cref="Init"/> called at the end, first call
    /// <see cref="CheckAllReadyPacks"/>, which fills <see cref="packList"/>, and then pass all names in that list.
    /// </summary>
    public void DownloadAllPacks(IEnumerable<string> names)
    {
        foreach (var name in names)
            StartRoutine(Fetch(name));
    }

    IEnumerator Fetch(string name)
    {
        var request = Store.RetrieveAssetPack(name);
        yield return Wait.Until(() => request.IsDone);
        if (request.Error == PADError.NoError)
            Callback_DownloadPackInfo(name, AssetPackStatus.Completed);
    }

    void Callback_DownloadPackInfo(string name, AssetPackStatus status)
    {
        if (status != AssetPackStatus.Completed)
            return;

        packList[name] = true;
        if (++downloadCnt == packList.Count)
            Proc_PDA(ePDAState.OnComplete);
    }

    /// <summary>Does nothing, because <see cref="OnComplete"/> reports the end.</summary>
    [Unused]
    public void FinishProc(bool isFinished)
    {
    }

    /// <summary>Loads packs that are on the device, unless others are being loaded.</summary>
    [Unused]
    public void LoadAssetBundle(List<string> names, Action<string, AssetBundle> onBundleComplete,
        Action<PADError> onFinish)
    {
        onDownloadCompleteAssetBundle = onBundleComplete;
        if (!isRequesting)
            StartRoutine(_Proc_LoadAssetLoop(names, onFinish));
    }

    /// <summary>Loads every pack listed in the text "bundleNameList".</summary>
    [Unused]
    public IEnumerator AllLoadAssetBundle(Action<string, AssetBundle> onBundleComplete, Action<PADError> onFinish)
    {
        onDownloadCompleteAssetBundle = onBundleComplete;
        yield return _Proc_LoadAssetLoop([.. ListedPacks], onFinish);
    }

    /// <summary>Reports how many bytes of a pack are missing; 0 if the store can't tell.</summary>
    [Unused]
    public IEnumerator GetDownloadSize(string name, Action<long> onComplete)
    {
        var info = new DownloadAssetPackInfo();
        yield return AddSizes(info, [name]);
        onComplete(info.downloadSize);
    }
}
