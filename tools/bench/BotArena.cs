using System.Net;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>A server on which bots fight each other. It runs tick by tick, as fast as it can.</summary>
public sealed class BotArena : IDisposable
{
    /// <summary>The game time between two ticks of the matches, in seconds.</summary>
    public const double TickLength = 0.1;

    readonly ManualClock clock = new();

    public BotArena(string folder, int seed)
    {
        var address = IPAddress.Parse(OwnAddress.First);
        Server = new LocalServer(new ServerOptions
        {
            Address = address,
            GameServers = [address],
            Folder = folder,
            Clock = clock,
            Random = new Random(seed),
            // Any number but 0 allows bots.
            ComputerPlayers = 1,
            SimulatesBotMatches = true,
            IdleTimeout = TimeSpan.MaxValue,
        });
    }

    public LocalServer Server { get; }

    /// <summary>Starts a match in a full room, and waits until its map is loaded.</summary>
    public Match Start(EGameModeType mode, byte map, byte size, byte? goal = null)
    {
        Room room = null!;
        Task arena = null!;
        Server.Loop.Do(() =>
        {
            var lobby = Server.Lobbies[0];
            arena = Server.Arenas.Get(map, mode);
            room = lobby.Channels[0].OpenRoom(new RoomSettings
            {
                Mode = mode,
                Map = map,
                Size = size,
                Name = "Bots",
                Condition = goal ?? mode.Info().WinConditions[0],
            })!;
            lobby.BotsOf(room.Channel).Fill(room);
            room.Start(lobby.Matches);
        }).Wait();
        arena.Wait();
        return room.Match!;
    }

    /// <summary>
    /// Runs ticks as long as a condition is true. The condition is checked on the server's loop before each tick.
    /// </summary>
    public void RunWhile(Func<bool> condition)
    {
        var done = new TaskCompletionSource();
        void Step()
        {
            try
            {
                if (!condition())
                {
                    done.SetResult();
                    return;
                }

                // After this turn, the loop runs the timers that are due now, such as the next tick of the match.
                clock.Added += TimeSpan.FromSeconds(TickLength);
                _ = Server.Loop.Do(Step);
            }
            catch (Exception e)
            {
                done.SetException(e);
            }
        }

        _ = Server.Loop.Do(Step);
        done.Task.GetAwaiter().GetResult();
    }

    public void Dispose() => Server.Dispose();
}
