using System.Text.Json;

namespace Ironveil.Engine;

/// <summary>
/// Addresses, keys and identifiers from content/settings.json. The environment variable KX_ + name overrides one.
/// </summary>
public static class Settings
{
    static readonly Dictionary<string, string> Replaced = [];
    static Dictionary<string, string>? values;

    public static string Get(string name, string fallback = "")
    {
        if (Replaced.TryGetValue(name, out var replacement))
            return replacement;

        if (Environment.GetEnvironmentVariable("KX_" + name) is { } overriding)
            return overriding;

        values ??= Read();
        return values.GetValueOrDefault(name, fallback);
    }

    /// <summary>
    /// Sets a value for this copy of the game alone. Several can run in one process, which has only one environment.
    /// </summary>
    internal static void Replace(string name, string value) => Replaced[name] = value;

    static Dictionary<string, string> Read()
    {
        if (Assets.Load<TextAsset>("settings") is not { } file)
            return [];

        using var json = JsonDocument.Parse(file.Text,
            new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip });
        return json.RootElement.EnumerateObject().ToDictionary(p => p.Name, p => p.Value.ToString());
    }

    internal static void Reset()
    {
        values = null;
        Replaced.Clear();
    }
}
