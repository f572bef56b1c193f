using System.Collections;
using System.Collections.Concurrent;
using System.Diagnostics;

namespace Ironveil.Tools;

/// <summary>The real game in a window, controlled by commands from standard input.</summary>
static class DrivenGame
{
    /// <summary>
    /// The prefix of the answer to each line. The text after it is the error, or empty if the line worked.
    /// </summary>
    public const string Answer = "@@";

    /// <summary>The prefix of a line that reports a logged error.</summary>
    public const string Error = "@!";

    static readonly BlockingCollection<string> Lines = [];

    /// <summary>The running command is on top. Below it are the commands that wait for it.</summary>
    static readonly Stack<IEnumerator> Running = [];

    public static int Run(string[] args)
    {
        Log.Written += PrintError;
        new Thread(ReadLines) { IsBackground = true }.Start();
        var result = Game.Launcher.Run(1280, 720, host =>
        {
            var commands = new PlayerCommands(host);
            host.BeforeFrame += () => RunFrame(commands);
        });

        if (Running.Count > 0)
            Console.WriteLine(Answer + "the game has ended");

        // The server keeps running for the other clients until the script ends, but not for the next script.
        foreach (var line in Lines.GetConsumingEnumerable())
            Console.WriteLine(Answer + (line == "quit" ? "" : "the game has ended"));

        Game.LocalServerStarter.Stop();
        return result;
    }

    static void PrintError(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            Console.WriteLine(Error + text.Split('\n')[0]);
    }

    static void ReadLines()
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

    static void RunFrame(PlayerCommands commands)
    {
        if (Lines.IsCompleted)
            App.Quit();

        try
        {
            if (Running.Count == 0)
            {
                if (!Lines.TryTake(out var line))
                    return;

                Running.Push(commands.Start(line));
            }

            if (!Advance(Running))
                Console.WriteLine(Answer);
        }
        catch (Exception e)
        {
            Running.Clear();
            // The command "call" invokes methods by reflection, which wraps their exceptions.
            var cause = e is System.Reflection.TargetInvocationException { InnerException: { } inner } ? inner : e;
            var error = cause is ScriptException ? cause.Message : cause.ToString().ReplaceLineEndings(" ");
            Console.WriteLine(Answer + error);
        }
    }
}

/// <summary>A line of a script failed; the message says why.</summary>
sealed class ScriptException(string message) : Exception(message);

/// <summary>
/// A moment that lies this many seconds in the future, in real time: scripts must not depend on the game's clock.
/// </summary>
sealed class Deadline(double seconds)
{
    readonly long start = Stopwatch.GetTimestamp();

    public bool HasPassed => Stopwatch.GetElapsedTime(start).TotalSeconds >= seconds;
}
