using System.Net;
using Ironveil.Server;

namespace Ironveil.Tools;

/// <summary>A server on which computer players fight among themselves, a beat at a time and as fast as it can.</summary>
public sealed class Sparring : IDisposable
{
    public const double Beat = 0.1;

    readonly HandClock clock = new();

    public Sparring(string folder, int seed)
    {
        var address = IPAddress.Parse(OwnAddress.First);
        Server = new LocalServer(new ServerOptions
        {
            Address = address,
            GameServers = [address],
            Folder = folder,
            Clock = clock,
            Chance = new Random(seed),
            ComputerPlayers = 1,
            PlaysUnwatched = true,
            IdleEnd = TimeSpan.MaxValue,
        });
    }

    public LocalServer Server { get; }

    /// <summary>A full room's match, when its map is read.</summary>
    public Match Start(EGameModeType mode, byte map, byte size, byte? goal = null)
    {
        Room room = null!;
        Task arena = null!;
        Server.Loop.Do(() =>
        {
            var lobby = Server.Lobbies[0];
            arena = Server.Arenas.Get(map, mode);
            room = lobby.Channels[0].Open(new RoomSettings { Mode = mode, Map = map, Size = size, Name = "Sparring", Condition = goal ?? WinConditions.Of(mode)[0] })!;
            lobby.CrowdOf(room.Channel).Fill(room);
            room.Start(lobby.Matches);
        }).Wait();
        arena.Wait();
        return room.Match!;
    }

    /// <summary>Lets beats pass, as long as something that is asked on the loop before each says so.</summary>
    public void RunWhile(Func<bool> goesOn)
    {
        var done = new TaskCompletionSource();
        void Step()
        {
            try
            {
                if (!goesOn())
                {
                    done.SetResult();
                    return;
                }

                clock.Added += TimeSpan.FromSeconds(Beat);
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
