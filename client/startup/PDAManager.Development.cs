using System.Collections;

namespace Ironveil.Client;

public partial class PDAManager
{
    /// <summary>The folder with the packs that come with the program.</summary>
    internal static string PackFolder => Path.Combine(Path.GetDirectoryName(Assets.BuiltIn.Folder)!, "packs");

    /// <summary>
    /// Loads the packs listed in the text "bundleNameList" directly from <see cref="PackFolder"/>, without the store.
    /// For trying out new packs.
    /// </summary>
    [Unused]
    public IEnumerator _Proc_LoadAssetLoop_Editor(Action<PADError> onFinish)
    {
        isRequesting = true;
        foreach (var name in ListedPacks)
        {
            var folder = Path.Combine(PackFolder, name);
            if (!Directory.Exists(folder))
            {
                Log.Warning("no pack at " + folder);
                continue;
            }

            var reading = Task.Run(() => new AssetBundle(name, new AssetSource(folder)));
            yield return Wait.For(reading);
            AddAssetBundle(reading.Result);
        }

        isRequesting = false;
        onFinish(PADError.NoError);
    }
}
