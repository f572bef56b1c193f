using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Raylib_cs;

namespace Ironveil.Engine;

/// <summary>Passes the messages of the window library to the log.</summary>
static unsafe partial class WindowMessages
{
    /// <summary>Called with the reason if the window can't be opened. Null once it is open.</summary>
    static Action<string>? windowFailed;

    static string lastReason = "";

    /// <summary>
    /// Opens the window. If that fails, the window library crashes soon after it has reported the reason. So
    /// <paramref name="reportFailure"/> is called with the reason, and then the process ends.
    /// </summary>
    public static void OpenWindow(int width, int height, string title, Action<string>? reportFailure)
    {
        windowFailed = reportFailure ?? (static _ => { });
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Write);
        Raylib.InitWindow(width, height, title);
        windowFailed = null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Write(int level, sbyte* format, sbyte* arguments)
    {
        // An exception must not reach the native library.
        World.Guard(() => Write((TraceLogLevel)level, Logging.GetLogMessage((IntPtr)format, (IntPtr)arguments)),
            "message of the window library");
    }

    static void Write(TraceLogLevel level, string text)
    {
        if (windowFailed is { } report)
        {
            const string beforeReason = " Description: ";
            if (text.IndexOf(beforeReason, StringComparison.Ordinal) is >= 0 and var start)
                lastReason = text[(start + beforeReason.Length)..];

            if (WindowError().IsMatch(text))
            {
                Log.Error("can't open a window with OpenGL 3.3: " + lastReason);
                report(lastReason);
                Environment.Exit(1);
            }
        }

        // A machine without speakers is no fault that belongs in the log file.
        if (text.StartsWith("AUDIO: ", StringComparison.Ordinal))
            Log.Info(text);
        else if (level >= TraceLogLevel.Error)
            Log.Error(text);
        else
            Log.Warning(text);
    }

    /// <summary>
    /// The first four codes mean: no OpenGL, only an older version of it, no suitable pixel format, no display. 65544
    /// is any error of the system, and only prevents the window if it is about OpenGL, as in "WGL: ...".
    /// </summary>
    [GeneratedRegex(@"^GLFW: (Failed to initialize|Error: (65542|65543|65545|65550|65544 Description: \w*GLX?:))")]
    private static partial Regex WindowError();
}
