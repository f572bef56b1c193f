using System.Diagnostics;

[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Ironveil.Tests;

/// <summary>
/// A clean engine on a headless host, with a data folder of its own. Tests run one after another, since the engine's
/// and the game's singletons are those of the process. A logged error fails the test, unless it expects that error.
/// </summary>
public abstract class EngineFixture : IDisposable
{
    /// <summary>How long a test waits for what never comes.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    protected readonly HeadlessHost Host;
    protected readonly string Data = Directory.CreateTempSubdirectory("ironveil").FullName;

    /// <summary>What client and server have logged as errors, less what the test has expected.</summary>
    protected readonly List<string> Errors = [];

    protected EngineFixture()
    {
        Engine.Host.Reset();
        App.DataFolder = Data;
        Host = new HeadlessHost();
        ClientSetup.Prepare();
        Log.Threshold = LogLevel.Error + 1;
        Log.Written += Listen;
    }

    void Listen(LogLevel level, string text)
    {
        if (level != LogLevel.Error)
            return;

        lock (Errors)
            Errors.Add(text);
    }

    /// <summary>Errors with that text have been logged by now, and rightly so.</summary>
    /// <param name="times">How many; at least one when left out.</param>
    protected void ExpectError(string text, int? times = null)
    {
        lock (Errors)
        {
            var found = Errors.RemoveAll(e => e.Contains(text, StringComparison.Ordinal));
            Assert.True(times is null ? found > 0 : found == times, $"\"{text}\" was logged {found} times; other errors:\n{string.Join('\n', Errors)}");
        }
    }

    /// <summary>
    /// Runs frames until something has come about with the help of other threads or of the network. Game time runs
    /// faster than real time, but never ahead of them, however busy the machine is.
    /// </summary>
    protected void PlayUntil(Func<bool> condition)
    {
        for (var waited = Stopwatch.StartNew(); !condition(); Thread.Sleep(1))
        {
            Assert.True(waited.Elapsed < Patience, "waited in vain");
            Host.Step();
            Loopback.GoRound();
        }
    }

    /// <summary>
    /// The bytes that so many calls take, in the best of three tries: the runtime's own doings, such as a collection that
    /// another thread sets off, count against this thread now and then, whereas garbage of the work shows in every try.
    /// </summary>
    protected static long GarbageOf(Action work, int times = 1) => Enumerable.Range(0, 3).Min(_ =>
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < times; i++)
            work();

        return GC.GetAllocatedBytesForCurrentThread() - before;
    });

    public virtual void Dispose()
    {
        Engine.Host.Reset();
        Log.Written -= Listen;
        Directory.Delete(Data, true);
        GC.SuppressFinalize(this);
        Assert.True(Errors.Count == 0, "errors were logged:\n" + string.Join('\n', Errors.Distinct().Take(5)));
    }
}
