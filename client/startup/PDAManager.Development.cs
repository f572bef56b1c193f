using System.Collections;

namespace Ironveil.Client;

public partial class PDAManager
{
    /// <summary>Where packs lie that come with the program, each in a folder of its name.</summary>
    internal static string PackFolder => Path.Combine(Path.GetDirectoryName(Assets.BuiltIn.Folder)!, "packs");

    /// <summary>Loads the packs named by the text "bundleNameList" straight from beside the program, without the store.</summary>
    public IEnumerator _Proc_LoadAssetLoop_Editor(Action<PADError> onFinish)
    {
        isRequesting = true;
        foreach (var name in ListedPacks)
        {
            var folder = Path.Combine(PackFolder, name);
            if (!Directory.Exists(folder))
            {
                Log.Warning("there is no pack at " + folder);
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
