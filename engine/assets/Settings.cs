using System.Text.Json;

namespace Ironveil.Engine;

/// <summary>
/// Addresses, keys and identifiers from content/settings.json. The environment variable KX_ + name overrides one.
/// </summary>
public static class Settings
{
    static Dictionary<string, string>? values;

    public static string Get(string name, string fallback = "")
    {
        if (Environment.GetEnvironmentVariable("KX_" + name) is { } overriding)
            return overriding;

        values ??= Read();
        return values.GetValueOrDefault(name, fallback);
    }

    static Dictionary<string, string> Read()
    {
        if (Assets.Load<TextAsset>("settings") is not { } file)
            return [];

        using var json = JsonDocument.Parse(file.Text,
            new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip });
        return json.RootElement.EnumerateObject().ToDictionary(p => p.Name, p => p.Value.ToString());
    }

    internal static void Reset() => values = null;
}
