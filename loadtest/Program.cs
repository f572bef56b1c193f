using System.Diagnostics;
using System.Globalization;
using Ironveil.Game;

namespace Ironveil.LoadTest;

static class Program
{
    const string Usage = "usage: bots [COUNT ID ADDRESS [--until-arrived]] | --window";

    /// <summary>The length of a frame in seconds.</summary>
    const float Frame = 0.05f;

    /// <summary>The exit code if a bot didn't arrive or lost its connection. Invalid arguments return 2.</summary>
    public const int NotAllArrived = 1;

    static int Main(string[] args)
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        ClientSetup.Prepare();
        return args switch
        {
            ["--window"] => OpenLauncher(),
            [Swarm.BotArgument, var number, var id, var address] => RunBot(int.Parse(number), id, address),
            [_, _, _, "--until-arrived"] => RunSwarm(args[..3], staysOn: false),
            [] or [_, _, _] => RunSwarm(args, staysOn: true),
            _ => Refuse("three arguments are needed, or none"),
        };
    }

    /// <summary>Runs frames in real time.</summary>
    public static void RunWhile(HeadlessHost host, Func<bool> condition)
    {
        for (var watch = Stopwatch.StartNew(); condition(); Thread.Sleep(TimeSpan.FromSeconds(Frame)))
        {
            var passed = (float)watch.Elapsed.TotalSeconds;
            watch.Restart();
            host.Step(passed);
        }
    }

    static int RunSwarm(string[] args, bool staysOn)
    {
        var host = new HeadlessHost();
        var settings = SceneObject.Create("Settings").Add<DummyManager>();
        if (args.Length == 0)
            settings.Input_Console(Console.In, Console.Out);
        else
            settings.DataSetting_Client(["bots", .. args]);

        // Default values for what is still missing.
        settings.DataSetting_Editor();
        if (settings.FindFault() is { } fault)
            return Refuse(fault);

        using var swarm = new Swarm(settings);
        Environment.SetEnvironmentVariable("KX_SessionServer", settings.Dummy_IP);
        // A server that is started for the bots has its own accounts and stops with them.
        Environment.SetEnvironmentVariable("KX_ServerData", swarm.ServerFolder);
        LocalServerStarter.EnsureRunning().Wait();
        return swarm.Run(host, staysOn) ? 0 : NotAllArrived;
    }

    /// <summary>
    /// Runs one bot. The process ends when its input is closed, so it never outlives the process that started it.
    /// </summary>
    static int RunBot(int number, string id, string address)
    {
        var host = new HeadlessHost();
        var inputClosed = Task.Run(Console.In.ReadToEnd);
        var bot = DummyRunThread.MakeScene(number, id, address);
        RunWhile(host, () => !inputClosed.IsCompleted && !bot.HasGivenUp);
        GameNet.TCP?.Disconnect();
        return bot.HasGivenUp ? NotAllArrived : 0;
    }

    static int OpenLauncher()
    {
        if (!WindowHost.HasDisplay)
            return Refuse("there is no display to open a window on");

        var host = new WindowHost("Ironveil load test", 1280, 720);
        Scenes.LoadAsync("DummyLauncher").AllowActivation = true;
        host.Run();
        return 0;
    }

    static int Refuse(string fault)
    {
        Console.Error.WriteLine($"{fault}\n{Usage}");
        return 2;
    }
}
