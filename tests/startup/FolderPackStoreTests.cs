/*
 * Takes the pack store through removal, download, damage and unknown names, using real files in
 * the test's data folder. The constructor sets the download speed before it creates the store, and
 * Dispose clears that setting for later tests. State and Finish turn the store's queries and
 * polled requests into results that a test can await.
 */
namespace Ironveil.Tests;

/// <summary>The pack store in the program's folder, with the pack that ships with the game.</summary>
public class FolderPackStoreTests : EngineFixture
{
    const string Pack = "loading";

    readonly IPackStore store;

    public FolderPackStoreTests()
    {
        // Without this setting, downloads are as slow as real ones.
        Environment.SetEnvironmentVariable("KX_StoreSpeed", "1000000000");
        store = new FolderPackStore();
    }

    string Installed => Path.Combine(Data, "packs", Pack);

    public override void Dispose()
    {
        Environment.SetEnvironmentVariable("KX_StoreSpeed", null);
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    async Task<AssetPackStatus> State(string name = Pack) => (await store.GetAssetPackState([name])!)[0].Status;

    /// <summary>
    /// Requests are polled rather than awaited. A failed one also becomes done, as with the missing
    /// pack, so callers have to look at Error.
    /// </summary>
    static async Task<PackRequest> Finish(PackRequest request)
    {
        while (!request.IsDone)
            await Task.Delay(1);

        return request;
    }

    [Fact]
    public async Task Shipped_packs_need_no_download_until_they_are_removed()
    {
        Assert.Equal(AssetPackStatus.Completed, await State());
        store.RemoveAssetPack(Pack);
        Assert.Equal(AssetPackStatus.NotInstalled, await State());
        // A new store on the same folder must not install the shipped pack again, so the removal
        // has to outlive the store that made it.
        Assert.Equal(AssetPackStatus.NotInstalled, (await new FolderPackStore().GetAssetPackState([Pack]))[0].Status);
        Assert.True((await store.GetDownloadSize(Pack)!).Size > 100_000);

        // The pack has to be fetched before its bundle can be loaded, as it was removed above.
        var fetched = await Finish(store.RetrieveAssetPack(Pack));
        Assert.Equal((PADError.NoError, AssetDeliveryStatus.Available, 1f),
            (fetched.Error, fetched.Status, fetched.DownloadProgress));
        var loaded = await Finish(store.RetrieveAssetBundle(Pack));
        Assert.NotEmpty(loaded.AssetBundle!.LoadAll<Sprite>());
    }

    [Fact]
    public async Task A_damaged_pack_is_downloaded_again()
    {
        // The first query installs the packs.
        await State();
        // It doesn't matter which file comes first, since damage to any of them has to be noticed.
        // The file still exists afterwards, so IsDownloaded can't just look for its name.
        var file = Directory.GetFiles(Installed, "*", SearchOption.AllDirectories)[0];
        File.WriteAllText(file, "broken");
        Assert.False(store.IsDownloaded(Pack));
        await Finish(store.RetrieveAssetPack(Pack));
        Assert.True(store.IsDownloaded(Pack));
    }

    [Fact]
    public async Task A_missing_pack_is_reported()
    {
        Assert.Equal(AssetPackStatus.NotInstalled, await State("other"));
        Assert.Equal(PADError.AppUnavailable, (await store.GetDownloadSize("other")!).Error);
        Assert.Equal(PADError.AppUnavailable, (await Finish(store.RetrieveAssetPack("other"))).Error);
        // An unknown pack gives a different error here than for the size and the download. Its
        // state is no error at all, but NotInstalled.
        Assert.Equal(PADError.BundleUnavailable, (await Finish(store.RetrieveAssetBundle("other"))).Error);
    }
}
