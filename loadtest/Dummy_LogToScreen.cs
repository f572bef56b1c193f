using System.Collections.Concurrent;

namespace Ironveil.LoadTest;

/// <summary>Shows the last lines of the log in the text on its object.</summary>
public sealed class Dummy_LogToScreen : Component
{
    const int MaxLines = 200;

    /// <summary>A queue, because any thread may log.</summary>
    readonly ConcurrentQueue<string> myLogQueue = [];
    volatile bool hasChanged;

    public string myLog => string.Concat(myLogQueue);

    protected override void WhenEnabled() => Log.Written += Append;

    protected override void WhenDisabled() => Log.Written -= Append;

    protected override void EveryFrame()
    {
        if (!hasChanged)
            return;

        hasChanged = false;
        Get<Text>()?.Value = myLog;
    }

    /// <summary>Adds a message. That of an exception already contains its stack trace.</summary>
    void Append(LogLevel level, string text)
    {
        var hasStackTrace = text.Contains("   at ");
        var kind = level switch
        {
            LogLevel.Info => "Log",
            LogLevel.Error when hasStackTrace => "Exception",
            _ => level.ToString(),
        };
        myLogQueue.Enqueue($"\n [{kind}] : {text}");
        while (myLogQueue.Count > MaxLines)
            myLogQueue.TryDequeue(out _);

        hasChanged = true;
    }
}
