namespace Ironveil.Tests;

/// <summary>Downloaded packs, each of which replaces a folder of the game's assets.</summary>
public class AssetBundleTests : EngineFixture
{
    /// <summary>Writes a pack. Each file contains its own path.</summary>
    AssetSource Pack(params string[] files)
    {
        foreach (var file in files)
        {
            var path = Path.Combine(Data, "pack", file);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, file);
        }

        return new AssetSource(Path.Combine(Data, "pack"));
    }

    static string? Text(string path) => ResourceManager.Instance.Load<TextAsset>(path)?.Text;

    [Fact]
    public void A_loaded_pack_replaces_its_part_of_the_assets()
    {
        Assert.NotNull(Text("CSV/Weapon"));
        var loaded = new List<string>();
        PDAManager.Instance.onDownloadCompleteAssetBundle = (name, _) => loaded.Add(name);
        // Two files with one name are one asset: the first in alphabetical order, which is Own.csv.
        var source = Pack("CSV/Own.txt", "CSV/Own.csv", "CSV/Deep/More.txt");
        // The second time, it is already there.
        PDAManager.Instance.AddAssetBundle(new AssetBundle("csv", source));
        PDAManager.Instance.AddAssetBundle(new AssetBundle("csv", source));
        Assert.Equal(["csv"], loaded);

        // The shipped tables are hidden, and other folders are not.
        Assert.Null(Text("CSV/Weapon"));
        Assert.NotNull(Text("settings"));
        Assert.NotNull(Text("csv/OWN"));
        Assert.Equal("CSV/Deep/More.txt", Text("CSV/Deep/More"));
        Assert.Equal("assets/loads/csv/own.csv",
            PDAManager.Instance.assetBundles["csv"].bundleMap["assets/loads/csv/own"]);
        Assert.Equal(2, ResourceManager.Instance.LoadAll<TextAsset>("CSV").Length);
    }

    [Theory]
    [InlineData("../settings")]
    [InlineData("/etc/passwd")]
    [InlineData("CSV/../settings")]
    public void A_path_can_not_leave_the_assets_folder(string path) => Assert.Null(Text(path));

    [Fact]
    public void Scenes_are_found_in_their_pack_regardless_of_letter_case()
    {
        Assert.Equal("", PDAManager.Instance.Get_BundleScenePath("Lobby"));
        PDAManager.Instance.AddAssetBundle(new AssetBundle("scenes", Pack("Scenes/Lobby.xml", "Scenes/OldLobby.xml")));
        Assert.Equal("assets/loads/scenes/lobby.xml", PDAManager.Instance.Get_BundleScenePath("LOBBY"));
        Assert.Equal("", PDAManager.Instance.Get_BundleScenePath("Title"));
    }
}
