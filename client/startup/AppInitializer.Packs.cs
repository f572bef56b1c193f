using System.Collections;

namespace Ironveil.Client;

// Makes sure that the asset packs are on the device.
public sealed partial class AppInitializer
{
    const int CantLoadText = 3500;

    IEnumerator Check_Bundle()
    {
        var result = PADError.NoError;
        var packs = PDAManager.Instance;
        packs.startPatch = static () => { };
        packs.endPatch = static () => { };
        yield return packs.StartRoutine(packs.Test_AssetPackDownload(static (_, _) => { }, code => result = code));

        if (result is not (PADError.NoError or PADError.BundleUnavailable))
        {
            error = eInitError.Fail;
            Proc_Error_CheckBundle(result);
        }

        if (UIManager.instance.IsOpen(eUItype.DownloadUI))
            UIManager.instance.CloseUI(eUItype.DownloadUI);
    }

    public static void Proc_Error_CheckBundle(PADError code)
    {
        if (code is PADError.NoError or PADError.BundleUnavailable)
            return;

        int? known = code switch
        {
            PADError.AppUnavailable => 3506,
            PADError.NetworkError => 3502,
            PADError.InsufficientStorage => 3501,
            PADError.AssetBundleLoadingError => 3503,
            PADError.Canceled => 3507,
            PADError.InternalError => 3504,
            PADError.PlayStoreNotFound => 3505,
            _ => null,
        };
        var text = known is { } id
            ? TLanguageManager.GetText(id)
            : $"{TLanguageManager.GetText(CantLoadText)} [{(int)code}]";
        UIManager.instance.OpenTextUI("Error", text, TextUIType.Netwrok, _ => QuitGame());
    }
}
