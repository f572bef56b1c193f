/*
 * Runs the start-up step that gets the asset packs ready. Check_Bundle first proves that the data
 * folder can be written, then lets PDAManager download and load the packs and waits for its result
 * code. A failure sets error, which makes Process end the sequence after this step, and opens a
 * message whose button quits the game.
 */
using System.Collections;

namespace Ironveil.Client;

// Makes sure that the asset packs are on the device.
public sealed partial class AppInitializer
{
    const int CantLoadText = 3500;

    IEnumerator Check_Bundle()
    {
        if (FindDataFault() is { } fault)
        {
            error = eInitError.Fail;
            UIManager.instance.OpenTextUI(TLanguageManager.GetText(GameTitleText), fault.ToString(),
                TextUIType.Netwrok, _ => QuitGame());
            yield break;
        }

        var result = PADError.NoError;
        var packs = PDAManager.Instance;
        // The download screen shows everything, so these callbacks have nothing to do.
        packs.startPatch = static () => { };
        packs.endPatch = static () => { };
        // The callback sets result before the routine ends, so the code is final when this wait is
        // over.
        yield return packs.StartRoutine(packs.Test_AssetPackDownload(static (_, _) => { }, code => result = code));

        // The game can start without a pack that the store doesn't have.
        if (result is not (PADError.NoError or PADError.BundleUnavailable))
        {
            // Process reads error only when this routine has ended, so the download screen below
            // is still closed after a failure.
            error = eInitError.Fail;
            Proc_Error_CheckBundle(result);
        }

        if (UIManager.instance.IsOpen(eUItype.DownloadUI))
            UIManager.instance.CloseUI(eUItype.DownloadUI);
    }

    /// <summary>The reason why the game can't save anything in the player's data folder, if there is one.</summary>
    static ServerFault? FindDataFault()
    {
        const int diskFullText = 4505, notWritableText = 4506;
        try
        {
            Directory.CreateDirectory(App.DataFolder);
            using var trial = File.Create(Path.Combine(App.DataFolder, "trial"), 1, FileOptions.DeleteOnClose);
            // An empty file may be created even on a full disk, so one byte is written. Buffer
            // size 1 turns buffering off, so the write fails here.
            trial.WriteByte(0);
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"can't write to {App.DataFolder}: {e.Message}");
            return new ServerFault(FileErrors.IsDiskFull(e) ? diskFullText : notWritableText, App.DataFolder);
        }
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
        // A code without its own text shows the general one plus its number: AccessDenied gives
        // text 3500 and "[4]".
        var text = known is { } id
            ? TLanguageManager.GetText(id)
            : $"{TLanguageManager.GetText(CantLoadText)} [{(int)code}]";
        UIManager.instance.OpenTextUI("Error", text, TextUIType.Netwrok, _ => QuitGame());
    }
}
