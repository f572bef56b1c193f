using System.Diagnostics;

[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Ironveil.Tests;

/// <summary>
/// A fresh engine on a headless host, with its own data folder. Tests run one after another because the engine and
/// the game use singletons. A logged error fails the test unless the test expects it.
/// </summary>
public abstract class EngineFixture : IDisposable
{
    /// <summary>The timeout for something that should happen.</summary>
    static readonly TimeSpan Timeout = TimeSpan.FromSeconds(60);

    protected readonly HeadlessHost Host;
    protected readonly string Data = Directory.CreateTempSubdirectory("ironveil").FullName;

    /// <summary>The errors that client and server have logged, without the expected ones.</summary>
    protected readonly List<string> Errors = [];

    protected EngineFixture()
    {
        Engine.Host.Reset();
        App.DataFolder = Data;
        Host = new HeadlessHost();
        ClientSetup.Prepare();
        // Print nothing. Log.Written is still raised.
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

    /// <summary>Expects that errors with this text have been logged.</summary>
    /// <param name="times">The exact number; at least one if omitted.</param>
    protected void ExpectError(string text, int? times = null)
    {
        lock (Errors)
        {
            var found = Errors.RemoveAll(e => e.Contains(text, StringComparison.Ordinal));
            Assert.True(times is null ? found > 0 : found == times,
                $"\"{text}\" was logged {found} times; other errors:\n{string.Join('\n', Errors)}");
        }
    }

    /// <summary>
    /// Runs frames until a condition is true that depends on other threads or the network. Game time runs faster than
    /// real time, but each frame waits for the messages sent in it, so that a busy machine causes no timeouts.
    /// </summary>
    protected void PlayUntil(Func<bool> condition)
    {
        for (var waited = Stopwatch.StartNew(); !condition(); Thread.Sleep(1))
        {
            Assert.True(waited.Elapsed < Timeout, "the condition was not met in time");
            Host.Step();
            // Waits until the messages that were sent in this frame have arrived.
            Loopback.GoRound();
            WaitForServer();
        }
    }

    /// <summary>
    /// Called in each frame of <see cref="PlayUntil"/>. A test with a local server waits here until the server has
    /// handled what has arrived. Otherwise, a short pause of the server, such as for a busy disk, would take longer in
    /// game time than the client waits for an answer.
    /// </summary>
    protected virtual void WaitForServer()
    {
    }

    protected static void DoubleClick(Button button)
    {
        button.OnPointerClick(new PointerEvent());
        button.OnPointerClick(new PointerEvent { IsSecondClick = true });
    }

    /// <summary>
    /// The number of bytes that the calls allocate, as the lowest of three tries. The runtime sometimes allocates on
    /// this thread as well, but not in every try.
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
