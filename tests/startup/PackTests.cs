/*
 * Runs the pack check of PDAManager against a store that the test class itself implements. The
 * constructor registers the instance as the store, so the game's requests arrive at the methods
 * here, which answer from fields that a test sets before it calls Check. Check plays the frames,
 * answers the popup and returns the one result. Requests, questions and loads go into one log, so
 * that a test can compare their order.
 */
namespace Ironveil.Tests;

/// <summary>Checking the asset packs, with a store that the test controls.</summary>
public class PackTests : GameScreensFixture, IPackStore
{
    /// <summary>
    /// The state of each pack by name. Tests add packs in the order in which they expect the
    /// requests, because Keys follows the order of insertion as long as nothing is removed.
    /// </summary>
    readonly Dictionary<string, AssetPackStatus> packs = new() { ["loading"] = AssetPackStatus.Completed };

    /// <summary>What the game has asked the store for, and the questions to the player.</summary>
    readonly List<string> calls = [];

    /// <summary>The text about the progress during each download.</summary>
    readonly List<string> progress = [];
    readonly List<PADError> checkResults = [];

    /// <summary>The results of the next requests in order. All later requests succeed.</summary>
    readonly Queue<PADError> fetchResults = [];
    PADError sizeError;
    PADError loadError;
    long size = 1 << 20;

    public PackTests() => PDAManager.Instance.Store = this;

    IReadOnlyList<string> IPackStore.CorePacks => packs.Keys.Where(p => p != "loading").ToArray();

    Task<IReadOnlyList<(string Name, AssetPackStatus Status)>> IPackStore.GetAssetPackState(
        IReadOnlyList<string> names) =>
        Task.FromResult<IReadOnlyList<(string, AssetPackStatus)>>(names.Select(n => (n, packs[n])).ToArray());

    void IPackStore.CancelDownload(IReadOnlyList<string> names) => calls.AddRange(names.Select(n => "cancel " + n));

    void IPackStore.RemoveAssetPack(string name) => calls.Add("remove " + name);

    bool IPackStore.IsDownloaded(string name) => packs[name] == AssetPackStatus.Completed;

    Task<(PADError Error, long Size)> IPackStore.GetDownloadSize(string name) => Task.FromResult((sizeError, size));

    PackRequest IPackStore.RetrieveAssetPack(string name)
    {
        calls.Add("fetch " + name);
        var request = new PackRequest { Status = AssetDeliveryStatus.Retrieving, DownloadProgress = 0.5f };
        // The request is returned unfinished, and the routine completes the same object some
        // frames later, so the game has to wait for it.
        PDAManager.Instance.StartRoutine(Finish());
        return request;

        System.Collections.IEnumerator Finish()
        {
            yield return null;
            yield return null;
            // Read while the request is still open, because the game can go on to the next pack
            // once IsDone is set.
            progress.Add(Screens.GetUI<DownloadUI>(false)!.uiProgress.Value);
            // Each request takes one planned result. After BundleUnavailable twice and then
            // NoError, the third request completes the pack.
            request.Error = fetchResults.TryDequeue(out var result) ? result : PADError.NoError;
            request.Status = AssetDeliveryStatus.Available;
            if (request.Error == PADError.NoError)
                packs[name] = AssetPackStatus.Completed;

            // Set last, so that the error and the pack's state are final when the game sees the
            // end. Status is Available even after an error, so Error has to be checked.
            request.IsDone = true;
        }
    }

    /// <summary>
    /// Loads are done at once. Only "loading" can fail, and its request carries a bundle even then,
    /// so the game must look at Error before it keeps the bundle.
    /// </summary>
    PackRequest IPackStore.RetrieveAssetBundle(string name)
    {
        calls.Add("load " + name);
        var bundle = new AssetBundle(name, new AssetSource(Path.Combine(Data, name)));
        return new PackRequest
        {
            Error = name == "loading" ? loadError : PADError.NoError,
            AssetBundle = bundle,
            Status = AssetDeliveryStatus.Loaded,
            IsDone = true,
        };
    }

    Task<bool> IPackStore.ShowCellularDataConfirmation() => Task.FromResult(true);

    /// <summary>
    /// Runs one whole check. The old results are cleared but the calls aren't, so a second check in
    /// the same test adds to the first one's log.
    /// </summary>
    PADError Check(bool isAccepted = true)
    {
        checkResults.Clear();
        var manager = PDAManager.Instance;
        manager.StartRoutine(manager.Test_AssetPackDownload((_, _) => { }, checkResults.Add));
        Host.RunUntil(() =>
        {
            // The check waits at its question, so this condition also plays the part of the
            // player.
            if (Screens.IsOpen<Popup_ReadyTextUI>())
                Answer(Screens.GetUI<Popup_ReadyTextUI>(false)!, isAccepted);

            return checkResults.Count > 0;
        });
        // In this extra time, a second report could still arrive and make Assert.Single fail.
        Host.Run(1);
        return Assert.Single(checkResults);
    }

    void Answer(Popup_ReadyTextUI question, bool isAccepted)
    {
        calls.Add($"{question.Title.Value}: {question.text.Value}");
        if (isAccepted)
            question.Onclick_OK();
        else
            question.Onclick_Cancel();
    }

    [Fact]
    public void Existing_packs_are_loaded_once_without_a_download()
    {
        Assert.Equal(PADError.NoError, Check());
        Assert.Equal(["load loading"], calls);
        Assert.Equal(PADError.NoError, Check());
        Assert.Equal(["load loading"], calls);
    }

    [Fact]
    public void Missing_packs_are_requested_confirmed_and_downloaded_in_order()
    {
        packs["maps"] = AssetPackStatus.Unknown;
        packs["guns"] = AssetPackStatus.Downloading;
        packs["late"] = AssetPackStatus.Transferring;
        // The check stops all running downloads and removes packs in an unknown state. It doesn't request "late" again,
        // which is already downloaded and only has to be installed. Each of the others has one megabyte.
        Assert.Equal(PADError.NoError, Check());
        Assert.Equal(["cancel guns", "cancel late", "remove maps", "DOWNLOAD AssePacks SIZE: 2M",
            "fetch maps", "fetch guns",
            "load maps", "load guns", "load late", "load loading"], calls);
        // "late" isn't fetched, so the total is two although three packs aren't completed.
        Assert.Equal(["Downloading.. [1/2]", "Downloading.. [2/2]"], progress);
    }

    /// <summary>
    /// The arguments from the third on are the answers to the requests for the pack. It is only requested again if the
    /// store doesn't have it yet (BundleUnavailable).
    /// </summary>
    [Theory]
    [InlineData(PADError.NoError, 1, PADError.NetworkError)]
    [InlineData(PADError.NoError, 1, PADError.InsufficientStorage)]
    [InlineData(PADError.NoError, 2, PADError.BundleUnavailable, PADError.BundleUnavailable, PADError.NoError)]
    [InlineData(PADError.NoError, 3, PADError.BundleUnavailable, PADError.BundleUnavailable,
        PADError.BundleUnavailable)]
    [InlineData(PADError.AppUnavailable, 0)]
    public void Failures_are_reported_after_a_few_attempts(PADError sizeError, int failedFetches,
        params PADError[] results)
    {
        packs["maps"] = AssetPackStatus.NotInstalled;
        this.sizeError = sizeError;
        foreach (var result in results)
            fetchResults.Enqueue(result);

        var isFetched = results.Length > 0 && results[^1] == PADError.NoError;
        // An error about the size ends the check before any request. That case has no results, so
        // results[^1] would throw if it were evaluated.
        var expected = sizeError != PADError.NoError ? sizeError : results[^1];
        Assert.Equal(expected, Check());
        // Two failures and a success make 2 + 1 = 3 requests. A third BundleUnavailable ends the
        // attempts, also at 3, and the other errors end them at 1.
        Assert.Equal(isFetched ? failedFetches + 1 : failedFetches, calls.Count(c => c == "fetch maps"));
    }

    [Fact]
    public void Refusing_the_download_ends_the_game()
    {
        packs["maps"] = AssetPackStatus.NotInstalled;
        Assert.Equal(PADError.Canceled, Check(isAccepted: false));
        Assert.True(App.IsQuitting);
        Assert.DoesNotContain("fetch maps", calls);
    }

    [Fact]
    public void A_pack_missing_in_the_store_does_not_block_the_others()
    {
        packs["maps"] = AssetPackStatus.Completed;
        packs["guns"] = AssetPackStatus.Completed;
        loadError = PADError.BundleUnavailable;
        Assert.Equal(PADError.BundleUnavailable, Check());
        Assert.Equal(["guns", "maps"], PDAManager.Instance.assetBundles.Keys.Order());
    }

    /// <summary>
    /// A larger unit starts only above its limit: 1024 is still in bytes. K is cut to whole
    /// numbers, so 1536 / 1024 = 1.5 gives 1K, but 2,000,000 / 1,048,576 = 1.907 gives 1.91M.
    /// </summary>
    [Theory]
    [InlineData(-5, "0byte")]
    [InlineData(1024, "1,024byte")]
    [InlineData(1536, "1K")]
    [InlineData(1 << 20, "1,024K")]
    [InlineData(1610612736, "1.5G")]
    [InlineData(2_000_000, "1.91M")]
    public void Sizes_are_shown_in_short_form(long size, string expected) =>
        Assert.Equal(expected, PDAManager.GetDownloadSizeString(size));
}
