using System.Globalization;
using System.Runtime.InteropServices;

namespace Ironveil.Engine;

/// <summary>
/// Copies warnings, errors and the reason of a crash to a file that a player can send. A run without any of them
/// leaves no file, so later runs don't push out the one that matters.
/// </summary>
public sealed class LogFile : IDisposable
{
    const int MaxFiles = 3;

    /// <summary>In characters. An error that returns in every frame must not fill the disk.</summary>
    const int MaxLength = 1_000_000;

    readonly string folder;
    readonly string program;
    readonly Lock writing = new();
    StreamWriter? file;
    int length;

    /// <param name="folder">Created with the first file.</param>
    /// <param name="program">The file's name begins with it.</param>
    public LogFile(string folder, string program)
    {
        this.folder = folder;
        this.program = program;
        Log.Written += Write;
        AppDomain.CurrentDomain.UnhandledException += ReportCrash;
    }

    void ReportCrash(object sender, UnhandledExceptionEventArgs crash) =>
        Log.Error((Exception)crash.ExceptionObject, "crash");

    void Write(LogLevel level, string text)
    {
        if (level < LogLevel.Warning)
            return;

        lock (writing)
        {
            if (length >= MaxLength)
                return;

            try
            {
                file ??= Create();
                file.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{Dates.Now:HH:mm:ss} {level}: {text}"));
                length += text.Length;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // The disk is full or read-only. The console still shows the line.
                length = MaxLength;
            }
        }
    }

    StreamWriter Create()
    {
        Directory.CreateDirectory(folder);
        var oldFiles = Directory.GetFiles(folder, program + " *.txt").Order(StringComparer.Ordinal);
        foreach (var path in oldFiles.SkipLast(MaxFiles - 1))
            File.Delete(path);

        var name = string.Create(CultureInfo.InvariantCulture, $"{program} {Dates.Now:yyyy-MM-dd HH.mm.ss}.txt");
        var stream = new FileStream(Path.Combine(folder, name), FileMode.Append, FileAccess.Write, FileShare.ReadWrite);
        var created = new StreamWriter(stream) { AutoFlush = true };
        var system = $"{RuntimeInformation.OSDescription}, {RuntimeInformation.FrameworkDescription}";
        created.WriteLine($"Ironveil {App.Build}, {system}");
        return created;
    }

    public void Dispose()
    {
        Log.Written -= Write;
        AppDomain.CurrentDomain.UnhandledException -= ReportCrash;
        lock (writing)
            file?.Dispose();
    }
}
