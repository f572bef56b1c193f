using System.Collections;
using System.Collections.Concurrent;
using System.Diagnostics;

namespace Ironveil.Tools;

/// <summary>The real game in a window, played by the lines that come in on standard input.</summary>
static class Player
{
    /// <summary>Begins the answer to each line; what follows says what went wrong, and nothing means that it worked.</summary>
    public const string Answer = "@@";

    static readonly ConcurrentQueue<string> Lines = new();
    static IEnumerator? running;

    public static int Run(string[] args)
    {
        new Thread(Listen) { IsBackground = true }.Start();
        return Game.Launcher.Run(1280, 720, host =>
        {
            var commands = new PlayerCommands(host);
            host.BeforeFrame += () => Continue(commands);
        });
    }

    static void Listen()
    {
        while (Console.In.ReadLine() is { } line)
            Lines.Enqueue(line);

        // The script is over.
        Lines.Enqueue("quit");
    }

    static void Continue(PlayerCommands commands)
    {
        try
        {
            if (running is null)
            {
                if (!Lines.TryDequeue(out var line))
                    return;

                running = commands.Do(line);
            }

            if (running.MoveNext())
                return;

            running = null;
            Console.WriteLine(Answer);
        }
        catch (Exception e)
        {
            running = null;
            var cause = e is System.Reflection.TargetInvocationException { InnerException: { } inner } ? inner : e;
            Console.WriteLine(Answer + (cause is ScriptFault ? cause.Message : cause.ToString().ReplaceLineEndings(" ")));
        }
    }
}

/// <summary>A line of a script that did not work; the message says why.</summary>
sealed class ScriptFault(string what) : Exception(what);

/// <summary>Real time for scripts, which must not depend on the game's own clock.</summary>
sealed class Patience(double seconds)
{
    readonly long start = Stopwatch.GetTimestamp();

    public bool IsOver => Stopwatch.GetElapsedTime(start).TotalSeconds >= seconds;
}
