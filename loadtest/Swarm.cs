using System.Diagnostics;
using System.Runtime.InteropServices;
using Ironveil.Game;

namespace Ironveil.LoadTest;

/// <summary>
/// Runs each bot in its own process, because the client keeps its data in static fields, and prints what the bots
/// log.
/// </summary>
sealed class Swarm(DummyManager settings) : IDisposable
{
    /// <summary>The first argument of a bot's process.</summary>
    public const string BotArgument = "--bot";

    readonly List<Member> members = [];
    readonly string folder = Directory.CreateTempSubdirectory("ironveil-bots").FullName;
    volatile bool isStopped;

    public string ServerFolder => Path.Combine(folder, "server");

    /// <summary>Returns whether all bots arrived and none has lost its connection since.</summary>
    /// <param name="staysOn">The bots stay in their matches until the operator stops them.</param>
    public bool Run(HeadlessHost host, bool staysOn)
    {
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        using var end = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        var count = int.Parse(settings.Dummy_Number);
        // The spawner only lists the names of the bots. StartNext starts a process for each of them.
        var spawner = SceneObject.Create("Spawner").Add<DummyRunThread>();
        spawner.Dummy_Number = settings.Dummy_Number;
        spawner.Dummy_ID = settings.Dummy_ID;
        spawner.Dummy_IP = settings.Dummy_IP;

        var watch = Stopwatch.StartNew();
        Program.RunWhile(host, () =>
        {
            StartNext();
            return !isStopped && members.Count(m => m.IsSettled) < count;
        });

        foreach (var member in members.Where(m => !m.HasArrived))
            Console.Error.WriteLine($"{member.Name} didn't arrive; it is stuck at \"{member.Step}\"");

        var arrived = members.Count(m => m.HasArrived);
        var largest = members.Select(m => m.Megabytes).DefaultIfEmpty().Max();
        Console.WriteLine($"{arrived} of {count} bots are in a match after {watch.Elapsed.TotalSeconds:F1} s; "
            + $"the largest uses {largest} MB");
        Program.RunWhile(host, () => staysOn && !isStopped && members.Exists(m => !m.Process.HasExited));
        var lost = members.Count(m => m.HasArrived && m.HasFailed);
        if (lost > 0)
            Console.Error.WriteLine($"{lost} bots lost their connection");

        return arrived == count && lost == 0;
    }

    public void Dispose()
    {
        foreach (var member in members)
        {
            member.Process.Kill();
            member.Process.WaitForExit();
            member.Process.Dispose();
        }

        LocalServerStarter.Stop();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Starts a few bots at a time. Starting takes a lot of CPU, and the server needs some as well.</summary>
    void StartNext()
    {
        var registered = DummyInfo.instance.dummyGlobal.DM_List;
        var maxStarting = Math.Max(1, Environment.ProcessorCount / 2);
        if (members.Count == registered.Count || members.Count(m => m.IsStarting) >= maxStarting)
            return;

        var name = registered[members.Count].Dummy_ID;
        var start = new ProcessStartInfo(Environment.ProcessPath!,
            [BotArgument, $"{members.Count + 1}", settings.Dummy_ID, settings.Dummy_IP])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment =
            {
                ["KX_Data"] = Path.Combine(folder, name),

                // Bots mostly wait. These settings stop the runtime from spinning for the next datagram, passing
                // it between threads and recompiling methods. Without them a bot uses five times as much CPU.
                ["DOTNET_ThreadPool_UnfairSemaphoreSpinLimit"] = "0",
                ["DOTNET_SYSTEM_NET_SOCKETS_INLINE_COMPLETIONS"] = "1",
                ["DOTNET_SYSTEM_NET_SOCKETS_THREAD_COUNT"] = "1",
                ["DOTNET_TC_CallCounting"] = "0",
            },
        };
        members.Add(new Member(name, Process.Start(start)!));
    }

    void Stop(PosixSignalContext signal)
    {
        signal.Cancel = true;
        isStopped = true;
    }

    sealed class Member
    {
        const string FirstStep = "start";

        public Member(string name, Process process)
        {
            Name = name;
            Process = process;
            process.PriorityClass = ProcessPriorityClass.BelowNormal;
            process.OutputDataReceived += (_, line) => HandleLine(line.Data, Console.Out);
            process.ErrorDataReceived += (_, line) => HandleLine(line.Data, Console.Error);
            process.BeginOutputReadLine();
            process.BeginErrorReadLine();
        }

        public string Name { get; }

        public Process Process { get; }

        public string Step { get; private set; } = FirstStep;

        public bool HasArrived => Step == DummyScript.Arrived;

        /// <summary>Whether the bot has arrived, or never will.</summary>
        public bool IsSettled => HasArrived || Process.HasExited;

        /// <summary>
        /// Whether the process ended because of <see cref="DummyScript.HasGivenUp"/>. If the bot had arrived before, it
        /// has lost its connection.
        /// </summary>
        public bool HasFailed => Process.HasExited && Process.ExitCode == Program.NotAllArrived;

        public bool IsStarting => Step == FirstStep && !Process.HasExited;

        public long Megabytes
        {
            get
            {
                Process.Refresh();
                return Process.HasExited ? 0 : Process.WorkingSet64 >> 20;
            }
        }

        void HandleLine(string? line, TextWriter output)
        {
            if (line is null)
                return;

            output.WriteLine($"{Name} {line}");
            if (line.Split(DummyScript.StepMark) is [_, var step])
                Step = step;
        }
    }
}
