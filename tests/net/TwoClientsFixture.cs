using System.Net;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>
/// Two real clients and a real server, each client in its own emulated network. All of them use the same clock, and
/// each frame waits for the messages that are due, so nothing depends on the speed of the machine.
/// </summary>
public abstract partial class TwoClientsFixture : EngineFixture
{
    readonly ManualClock clock = new();

    protected TwoClientsFixture(int computerPlayers = 0)
    {
        Server = new LocalServer(new ServerOptions
        {
            Address = IPAddress.Parse(OwnAddress.First),
            GameServers = [IPAddress.Parse(OwnAddress.First)],
            AddressKey = Settings.Get("AddressKey"),
            Folder = Data,
            Clock = clock,
            Random = new Random(5),
            ComputerPlayers = computerPlayers,
        });
        (Nora, NorasNetwork) = Connect(0);
        (Otto, OttosNetwork) = Connect(1);
        Play(Nora, "signin Nora");
        Play(Otto, "signin Otto");
    }

    protected LocalServer Server { get; }

    protected ClientCopy Nora { get; }

    protected ClientCopy Otto { get; }

    protected EmulatedNetwork NorasNetwork { get; }

    protected EmulatedNetwork OttosNetwork { get; }

    /// <summary>The duration of a frame, in seconds.</summary>
    protected float FrameTime { get; set; } = 1 / 30f;

    /// <summary>Whether Otto's client hangs, for example while it loads a map.</summary>
    protected bool IsOttoHanging { get; set; }

    (ClientCopy, EmulatedNetwork) Connect(int number)
    {
        var address = OwnAddress.OfNetwork(number);
        var folder = Directory.CreateDirectory(Path.Combine(Data, $"client{number}")).FullName;
        var network = new EmulatedNetwork(address, OwnAddress.First, Settings.Get("AddressKey"),
            () => clock.Added.TotalSeconds, runsByItself: false);
        return (new ClientCopy(address, folder), network);
    }

    /// <summary>Nora creates a room, Otto joins it, and they play. In a clan match, each has a clan.</summary>
    protected void StartMatch(EGameModeType mode, MAP_INDEX map, byte goal)
    {
        if (mode == EGameModeType.MODETYPE_CLAN)
        {
            Play(Nora, "clan \"Night Shift\"");
            Play(Otto, "clan \"Pinoy Lakas\"");
        }

        Play(Nora, $"room {(int)mode} {(int)map} {goal}");
        Play(Otto, "join Nora");
        // The other command also waits until the room is full.
        Nora.Begin(Server.Options.ComputerPlayers == 0 ? "start" : $"match {(int)mode} {(int)map} {goal}");
        Play(Otto, "start");
        Finish(Nora);
    }

    /// <summary>Plays lines of a script, one after another.</summary>
    protected void Play(ClientCopy client, params string[] lines)
    {
        foreach (var line in lines)
        {
            client.Begin(line);
            Finish(client);
        }
    }

    protected void Finish(ClientCopy client)
    {
        while (!client.IsIdle)
        {
            RunFrame();
            // Files are loaded in real time.
            if (!Nora.IsPlaying || !Otto.IsPlaying)
                Thread.Sleep(1);
        }
    }

    protected void Play(double seconds)
    {
        for (var end = clock.Added.TotalSeconds + seconds; clock.Added.TotalSeconds < end;)
            RunFrame();
    }

    void RunFrame()
    {
        Nora.Step(FrameTime);
        if (!IsOttoHanging)
            Otto.Step(FrameTime);

        Deliver();
        Server.Loop.Do(() => clock.Added += TimeSpan.FromSeconds(FrameTime)).GetAwaiter().GetResult();
        Deliver();
    }

    void Deliver()
    {
        Loopback.Reach();
        if (NorasNetwork.Deliver() | OttosNetwork.Deliver())
            Loopback.GoRound();
    }

    public override void Dispose()
    {
        Nora.Dispose();
        Otto.Dispose();
        NorasNetwork.Dispose();
        OttosNetwork.Dispose();
        Server.Dispose();
        Errors.AddRange(Nora.TakeErrors().Concat(Otto.TakeErrors()));
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
