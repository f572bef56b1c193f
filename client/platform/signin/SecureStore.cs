namespace Ironveil.Client;

/// <summary>Stores credentials in separate files among the player's data, readable only by their owner.</summary>
public static class SecureStore
{
    public static string Get(string key) => File.Exists(FileOf(key)) ? File.ReadAllText(FileOf(key)) : "";

    public static void Set(string key, string value)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        // On Windows, the player's data folder is already private.
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(FileOf(key))!);
            File.Delete(FileOf(key));
            using var file = new StreamWriter(FileOf(key), options);
            file.Write(value);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"can't keep {key}: {e.Message}");
        }
    }

    public static void Delete(string key)
    {
        if (File.Exists(FileOf(key)))
            File.Delete(FileOf(key));
    }

    internal static string FileOf(string key) => Path.Combine(App.DataFolder, "credentials", key);
}
