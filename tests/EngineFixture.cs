[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Ironveil.Tests;

/// <summary>
/// A clean engine on a headless host, with a data folder of its own. Tests run one after another, since the engine's
/// and the game's singletons are those of the process.
/// </summary>
public abstract class EngineFixture : IDisposable
{
    protected readonly HeadlessHost Host;
    protected readonly string Data = Directory.CreateTempSubdirectory("ironveil").FullName;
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
        if (level == LogLevel.Error)
            Errors.Add(text);
    }

    public virtual void Dispose()
    {
        Log.Written -= Listen;
        Engine.Host.Reset();
        Directory.Delete(Data, true);
        GC.SuppressFinalize(this);
    }
}
