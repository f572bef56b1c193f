using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace Ironveil.Tests;

/// <summary>The bundle patcher against a small web server.</summary>
public class PatcherTests : StartupFixture
{
    const string Crate = "pooling/big crate.xml", Scene = "scene/yard.xml", Note = "texts/note.txt";

    readonly HttpListener web = new();
    readonly string folder = $"http://{Address}:27940/patch/";
    readonly ConcurrentQueue<string> fetched = [];

    /// <summary>The bundles on the web server, by name.</summary>
    readonly ConcurrentDictionary<string, string> bundles = new()
    {
        [Crate] = """<Object name="Crate" class="Rotateobject" speed="5"/>""",
        [Scene] = """<Scene><Object name="Patched"/></Scene>""",
        [Note] = "first",
    };

    /// <summary>The file that is served incomplete.</summary>
    string? broken;

    public PatcherTests()
    {
        web.Prefixes.Add(folder);
        web.Start();
        _ = Serve();
        TLanguageManager.Instance.Init();
        MonoSingleTon<GameNet>.Load("Core/Core");
        SceneObject.Copy(Assets.Load<SceneObject>("Core/Canvas")!);
    }

    static AssetBundleManager Patcher => AssetBundleManager.Instance;

    static Popup_ReadyTextUI Box => Screens.GetUI<Popup_ReadyTextUI>(true)!;

    [Fact]
    public void Only_new_or_changed_bundles_are_downloaded_and_then_loaded()
    {
        // The question before the download names its size. Each bundle counts as one megabyte.
        Assert.Equal([Crate, Scene, Note], Patch("3/MB"));
        Assert.Empty(Patch());
        Assert.Equal("first", Patcher.Load<TextAsset>("Texts/Note")!.Text);

        bundles[Note] = "second";
        Assert.Equal([Note], Patch("1/MB"));
        Assert.Null(Patcher.LoadedAssetBundle(Note));
        // This opens the bundles that others need. All of them need the note.
        Patcher.UnloadListLoad();
        Assert.NotNull(Patcher.LoadedAssetBundle(Note));
        Assert.Equal("second", Patcher.Load<TextAsset>("Texts/Note")!.Text);
        Assert.Same(Patcher.Load<TextAsset>("texts/note"), Patcher.Load<TextAsset>("TEXTS/NOTE"));
        // No bundle has the settings, so they come from the game's own files.
        Assert.Contains("SessionServer", Patcher.Load<TextAsset>("settings")!.Text);

        Patcher.LoadAll();
        Assert.Equal(5, Assert.Single(Patcher.LoadAllAsset<SceneObject>("Pooling")).Get<Rotateobject>()!.speed);

        // Of these two, only the first one exists.
        var loading = Screens.GetUI<LoadingUI>(true)!;
        Patcher.StartRoutine(Patcher.PreLoad(new(Note, "text"), loading));
        Patcher.StartRoutine(Patcher.PreLoad(new("texts/none.txt", "text"), loading));
        Assert.Equal(1, loading.LoadNowCount);

        Assert.Null(Patcher.LoadSceneFromAssetBundle("../scene/yard", false));
        var load = Patcher.LoadSceneFromAssetBundle("Yard", false)!;
        PlayUntil(() => load.Done);
        Patcher.SceneTempUnload();
        Assert.Null(Patcher.SceneTemp);
        Assert.NotNull(SceneObject.Find("Patched"));
    }

    [Fact]
    public void The_first_bundle_for_a_path_is_kept_and_sizes_are_in_whole_mebibytes()
    {
        foreach (var name in (string[])["first", "second"])
            Patcher.BackUpAssetUnload("texts/note", new(name, Assets.BuiltIn));

        Assert.Equal("first", Patcher.ExcuteAssetUnload("Texts/Note")!.Name);
        Assert.Equal("3.0/MB", AssetBundleManager.byteLenghCalcurator((4 << 20) - 1));
    }

    [Fact]
    public void A_failed_download_is_repeated_a_few_times_and_again_at_the_next_start()
    {
        Patch("3/MB");
        bundles[Note] = "second";
        broken = Note;
        const int attempts = 5;
        Assert.Equal(Enumerable.Repeat(Note, attempts), Patch("1/MB"));
        Assert.Equal(TLanguageManager.GetText(Texts.CantReachServers), Box.text.Value);

        broken = null;
        Assert.Equal([Note], Patch("1/MB"));
    }

    [Theory]
    [InlineData("../outside.txt")]
    [InlineData("a/../../outside.txt")]
    [InlineData("/outside.txt")]
    [InlineData(@"..\outside.txt")]
    public void A_manifest_with_a_dangerous_name_is_refused(string name)
    {
        bundles[name] = "evil";
        Assert.Empty(Patch(TLanguageManager.GetText(Texts.CantReachServers)));
        Assert.Empty(Directory.GetFiles(Data, "*outside*", SearchOption.AllDirectories));
    }

    public override void Dispose()
    {
        web.Close();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Runs the check, confirms the expected message box, and returns the bundles that were requested.
    /// </summary>
    string[] Patch(string? question = null)
    {
        fetched.Clear();
        Box.OnClose();
        Screens.CloseIfOpen(eUItype.LoginUI);
        bool IsOver() => Box.Owner.IsShown || Screens.IsOpen<LoginUI>() || App.IsQuitting;

        Patcher.StartRoutine(Patcher.proc_check_assetBundle(folder + "Android"));
        PlayUntil(IsOver);
        Assert.Equal(question, Box.Owner.IsShown ? Box.text.Value : null);
        if (question is not null)
            Box.Onclick_OK();

        PlayUntil(IsOver);
        return [.. fetched.Order()];
    }

    /// <summary>
    /// Serves the list of sizes, the bundles, and the manifest: one line for each bundle with its name, its hash and
    /// a bundle that it needs.
    /// </summary>
    async Task Serve()
    {
        while (await web.GetContextAsync().ConfigureAwait(false) is var request)
        {
            var name = Uri.UnescapeDataString(request.Request.Url!.AbsolutePath["/patch/".Length..]);
            if (bundles.ContainsKey(name))
                fetched.Enqueue(name);

            var text = name switch
            {
                // Each bundle has two lines, one with backslashes. Both mean the same path, and the first size counts:
                // one megabyte.
                "customData.txt" =>
                    string.Concat(bundles.Keys.Select(b => $"{b.Replace('/', '\\')}: 1048580\n{b}:0\n\n")),
                "Android" or "Android.manifest" => string.Concat(bundles.Select(b =>
                    $"{b.Key}\t{Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(b.Value)))}\t{Note}\n")),
                _ => name == broken ? bundles[name][..2] : bundles[name],
            };
            request.Response.Close(Encoding.UTF8.GetBytes(text), willBlock: false);
        }
    }
}
