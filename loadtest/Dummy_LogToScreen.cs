using System.Collections.Concurrent;

namespace Ironveil.LoadTest;

/// <summary>Shows the last lines of the process's log in the text on its object.</summary>
public sealed class Dummy_LogToScreen : Component
{
    const int MostLines = 200;

    /// <summary>Any thread may log.</summary>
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

    /// <summary>The line of an exception has its stack behind it already.</summary>
    void Append(LogLevel level, string text)
    {
        var kind = level == LogLevel.Info ? "Log" : level == LogLevel.Error && text.Contains("   at ") ? "Exception" : level.ToString();
        myLogQueue.Enqueue($"\n [{kind}] : {text}");
        while (myLogQueue.Count > MostLines)
            myLogQueue.TryDequeue(out _);

        hasChanged = true;
    }
}
