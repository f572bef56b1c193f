namespace Ironveil.Client;

/// <summary>Stores credentials in separate files among the player's data, readable only by their owner.</summary>
public static class SecureStore
{
    /// <summary>Empty when nothing is stored, or when it can't be read.</summary>
    public static string Get(string key)
    {
        var value = "";
        Try($"read {key}", () => value = File.Exists(FileOf(key)) ? File.ReadAllText(FileOf(key)) : "");
        return value;
    }

    public static void Set(string key, string value)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        // On Windows, the player's data folder is already private.
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

        Try($"keep {key}", () =>
        {
            Directory.CreateDirectory(Path.GetDirectoryName(FileOf(key))!);
            File.Delete(FileOf(key));
            using var file = new StreamWriter(FileOf(key), options);
            file.Write(value);
        });
    }

    public static void Delete(string key) => Try($"delete {key}", () =>
    {
        if (File.Exists(FileOf(key)))
            File.Delete(FileOf(key));
    });

    /// <summary>A file that can't be used must not end a sign-in or a log-out half way.</summary>
    static void Try(string doing, Action work)
    {
        try
        {
            work();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"can't {doing}: {e.Message}");
        }
    }

    internal static string FileOf(string key) => Path.Combine(App.DataFolder, "credentials", key);
}
