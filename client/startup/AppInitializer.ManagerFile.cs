using System.Collections;
using System.Globalization;

namespace Ironveil.Client;

// The operators' manager file, which contains the latest build and whether the servers are open.
public sealed partial class AppInitializer
{
    /// <summary>The operators' files call this client "Android" on every system.</summary>
    const string PlatformKey = "Android";

    /// <summary>
    /// The number of this build. If the manager file names a newer one, the player must update first.
    /// </summary>
    const int BuildVersion = 3;
    const int MaxRequests = 6;

    /// <summary>A server that accepts the request but doesn't answer counts as failed after this time.</summary>
    static readonly TimeSpan RequestTimeout = TimeSpan.FromSeconds(10);

    [Unused]
    public static string GetPlatformType() => PlatformKey;

    /// <summary>The manager file's data for this platform. Without any, the servers count as closed.</summary>
    public static ClientData GetClientData() =>
        Core.instance.OrNull()?.clientData.GetValueOrDefault(PlatformKey) ?? default;

    IEnumerator Load_ClientManagerFile()
    {
        Core.instance.ClientDataSetting = false;
        yield return Wait.For(EnsureServerIsRunning());
        ServerFault? fault = null;
        var reason = "";
        for (var requests = 1; requests <= MaxRequests && fault is null; requests++)
        {
            var answer = Web.Fetch(Settings.Get("ManagerFile"), RequestTimeout);
            yield return Wait.For(answer);
            if (answer.IsCompletedSuccessfully)
            {
                ClientManagerSetting(Web.ToText(answer.Result));
                if (Core.instance.clientData.Count > 0)
                    yield break;
            }

            reason = answer.Exception?.GetBaseException().Message ?? "it has no data";
            var search = FindServerFault();
            yield return Wait.For(search);
            fault = search.Result;

            // An answer without any data is valid, unless it came from another program that uses the address.
            if (answer.IsCompletedSuccessfully && fault is null)
                yield break;
        }

        Log.Warning($"the manager file could not be read: {reason}");
        error = eInitError.Fail;
        var cause = fault?.ToString() ?? TLanguageManager.GetText(Texts.CantReachServers);
        UIManager.instance.OpenTextUI(TLanguageManager.GetText(GameTitleText), cause,
            TextUIType.Netwrok, _ => QuitGame());
    }

    /// <summary>
    /// Reads one line per platform with key, version, address, access, notice, time and an unused field. Lines with
    /// fewer fields are ignored. If a platform has two lines, the last one counts.
    /// </summary>
    public static void ClientManagerSetting(string data)
    {
        const int fieldCount = 7;
        var records = Core.instance.clientData;
        records.Clear();
        foreach (var line in data.Split('\n'))
        {
            var fields = line.Split(',');
            if (fields.Length < fieldCount)
                continue;

            records[fields[0]] = new ClientData
            {
                Platform = fields[0],
                Version = fields[1],
                URL = fields[2],
                Access = Parsebool(fields[3]),
                NoticeText = fields[4],
                InspectionTime = fields[5],
            };
        }

        Core.instance.ClientDataSetting = true;
    }

    public static bool Parsebool(string text) => bool.TryParse(text, out var value) && value;

    IEnumerator Check_Version()
    {
        yield return null;
        yield return Wait.Until(() => Core.instance.ClientDataSetting);

        if (!int.TryParse(GetClientData().Version, NumberStyles.Integer, CultureInfo.InvariantCulture, out var newest)
            || newest <= BuildVersion)
            yield break;

        error = eInitError.Fail;
        UIManager.instance.OpenTextUI(GameTitleText, UpdateText, TextUIType.Netwrok, _ =>
        {
            App.OpenAddress(Settings.Get("StorePage"));
            QuitGame();
        });
    }
}
