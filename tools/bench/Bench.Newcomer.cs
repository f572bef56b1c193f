using System.Collections;
using System.Net;
using Ironveil.Client;
using Ironveil.Server;

namespace Ironveil.Tools;

static partial class Bench
{
    /// <summary>
    /// A <see cref="Newcomer"/> plays team deathmatches in the real client, against a server that keeps the client's time.
    /// It tells how good the computer players are for a person: he should win about half, and kill as often as he dies.
    /// </summary>
    static void Newcomers()
    {
        const float frame = 1 / 30f;
        byte[] maps = [57, 59, 60, 18, 49, 58, 2, 9];
        var (folder, address, clock) = (Directory.CreateTempSubdirectory("ironveil-newcomer").FullName, OwnAddress.First, new HandClock());
        Environment.SetEnvironmentVariable("KX_Data", folder);
        Environment.SetEnvironmentVariable("KX_SessionServer", address);
        Environment.SetEnvironmentVariable("KX_ManagerFile", $"http://{address}:27929/ManagerFile.txt");
        using (var server = new LocalServer(ServerOptions.FromSettings() with { Clock = clock }))
        {
            ClientSetup.Prepare();
            var host = new HeadlessHost();
            Preferences.Set(LoginUI.ServiceCheck, "TRUE");
            Scenes.LoadAsync("Title").AllowActivation = true;
            var commands = new PlayerCommands(host);
            void Play(string line)
            {
                for (var running = new Stack<IEnumerator>([commands.Do(line)]); Player.Advance(running);)
                {
                    server.Loop.Do(() => clock.Added += TimeSpan.FromSeconds(frame)).Wait();
                    // Time for the sockets.
                    Thread.Sleep(1);
                    host.Step(frame);
                }
            }

            var (wins, kills, deaths) = (0, 0, 0);
            server.MatchEnded += (_, result) =>
                (wins, kills, deaths) = (wins + (result.Outcome == eResultType.Win ? 1 : 0), kills + result.Part.Kills, deaths + result.Part.Deaths);
            Play("signin Nora");
            foreach (var map in maps)
            {
                Play($"match 9 {map} 150");
                Play("fight");
                Play("click ResultUI/OnClick_Exit");
                Play("wait Lobby_EnterRoomUI");
            }

            Print("newcomer.wins", wins, $"of {maps.Length}");
            Print("newcomer.kills/deaths", (double)kills / deaths, "x");
            GameNet.Instance.Destroy();
        }

        Directory.Delete(folder, recursive: true);
    }
}
