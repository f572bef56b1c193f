using System.Text.Json;

namespace Ironveil.Engine;

/// <summary>Numbers and texts that are saved in the player's data folder and kept between runs.</summary>
public static class Preferences
{
    static Dictionary<string, string>? values;

    static string FileName => Path.Combine(App.DataFolder, "preferences.json");

    static Dictionary<string, string> Values => values ??= Read();

    public static bool Has(string key) => Values.ContainsKey(key);

    public static int GetInt(string key, int fallback = 0) =>
        Values.TryGetValue(key, out var text) && int.TryParse(text, out var value) ? value : fallback;

    public static float GetFloat(string key, float fallback = 0) =>
        Values.TryGetValue(key, out var text) && float.TryParse(text, out var value) ? value : fallback;

    public static string GetText(string key, string fallback = "") => Values.GetValueOrDefault(key, fallback);

    public static void Set(string key, int value) => Set(key, value.ToString());

    public static void Set(string key, float value) => Set(key, value.ToString("R"));

    public static void Set(string key, string value)
    {
        Values[key] = value;
        Save();
    }

    public static void Delete(string key)
    {
        if (Values.Remove(key))
            Save();
    }

    /// <summary>
    /// Writes a new file and then replaces the old one, so that a crash always leaves one complete file.
    /// </summary>
    static void Save()
    {
        try
        {
            Directory.CreateDirectory(App.DataFolder);
            File.WriteAllText(FileName + ".new", JsonSerializer.Serialize(Values));
            File.Move(FileName + ".new", FileName, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e, "preferences");
        }
    }

    static Dictionary<string, string> Read()
    {
        try
        {
            if (File.Exists(FileName))
                return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(FileName)) ?? [];
        }
        catch (Exception e) when (e is IOException or JsonException or UnauthorizedAccessException)
        {
            Log.Error(e, "preferences");
        }

        return [];
    }

    internal static void Reset() => values = null;
}
