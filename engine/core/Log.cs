using System.Globalization;

namespace Ironveil.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// <summary>The development log. Never log secrets.</summary>
public static class Log
{
    /// <summary>Raised for every line that is logged, whatever the threshold.</summary>
    public static event Action<LogLevel, string>? Written;

    /// <summary>Lines below this level are not printed.</summary>
    public static LogLevel Threshold = LogLevel.Info;

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>Logs an exception with its cause and stack trace.</summary>
    public static void Error(Exception cause, string where) => Write(LogLevel.Error, where + ": " + Unwrap(cause));

    static Exception Unwrap(Exception cause) =>
        cause is System.Reflection.TargetInvocationException { InnerException: { } inner } ? inner : cause;

    static void Write(LogLevel level, string text)
    {
        Written?.Invoke(level, text);
        if (level < Threshold)
            return;

        var line = string.Create(CultureInfo.InvariantCulture, $"{Clock.Now,9:F3} {level}: {text}");
#pragma warning disable RS0030 // The one place that writes there.
        (level == LogLevel.Info ? Console.Out : Console.Error).WriteLine(line);
#pragma warning restore RS0030
    }
}
