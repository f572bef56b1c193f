using System.Collections;
using System.Collections.Concurrent;
using System.Diagnostics;

namespace Ironveil.Tools;

/// <summary>The real game in a window, controlled by the lines that arrive on standard input.</summary>
static class Player
{
    /// <summary>
    /// The prefix of the answer to each line. The rest says what went wrong, and is empty if the line worked.
    /// </summary>
    public const string Answer = "@@";

    /// <summary>The prefix of a line that reports a logged error.</summary>
    public const string Error = "@!";

    static readonly BlockingCollection<string> Lines = [];

    /// <summary>The command that is running on top, and below it the commands that are waiting for it.</summary>
    static readonly Stack<IEnumerator> Running = [];

    public static int Run(string[] args)
    {
        Log.Written += Report;
        new Thread(Listen) { IsBackground = true }.Start();
        var result = Game.Launcher.Run(1280, 720, host =>
        {
            var commands = new PlayerCommands(host);
            host.BeforeFrame += () => Continue(commands);
        });

        if (Running.Count > 0)
            Console.WriteLine(Answer + "the game has ended");

        // The server keeps running for the other clients until the script ends, but not for the next script.
        foreach (var line in Lines.GetConsumingEnumerable())
            Console.WriteLine(Answer + (line == "quit" ? "" : "the game has ended"));

        Game.LocalServerStarter.Stop();
        return result;
    }

    static void Report(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            Console.WriteLine(Error + text.Split('\n')[0]);
    }

    static void Listen()
    {
        while (Console.In.ReadLine() is { } line)
            Lines.Add(line);

        Lines.CompleteAdding();
    }

    /// <summary>Runs commands until one waits for the next frame. Returns false once all are finished.</summary>
    public static bool Advance(Stack<IEnumerator> running)
    {
        while (running.TryPeek(out var command))
        {
            if (!command.MoveNext())
                running.Pop();
            else if (command.Current is IEnumerator inner)
                running.Push(inner);
            else
                return true;
        }

        return false;
    }

    static void Continue(PlayerCommands commands)
    {
        if (Lines.IsCompleted)
            App.Quit();

        try
        {
            if (Running.Count == 0)
            {
                if (!Lines.TryTake(out var line))
                    return;

                Running.Push(commands.Do(line));
            }

            if (!Advance(Running))
                Console.WriteLine(Answer);
        }
        catch (Exception e)
        {
            Running.Clear();
            var cause = e is System.Reflection.TargetInvocationException { InnerException: { } inner } ? inner : e;
            Console.WriteLine(Answer
                + (cause is ScriptFault ? cause.Message : cause.ToString().ReplaceLineEndings(" ")));
        }
    }
}

/// <summary>A line of a script failed; the message says why.</summary>
sealed class ScriptFault(string what) : Exception(what);

/// <summary>A timeout in real time, because scripts must not depend on the game's clock.</summary>
sealed class Patience(double seconds)
{
    readonly long start = Stopwatch.GetTimestamp();

    public bool IsOver => Stopwatch.GetElapsedTime(start).TotalSeconds >= seconds;
}
