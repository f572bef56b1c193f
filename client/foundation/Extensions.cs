using System.Diagnostics.CodeAnalysis;

namespace Ironveil.Client;

public static class Extensions
{
    /// <summary>A random element, or the default value if the sequence is missing or empty.</summary>
    public static T? GetRandomValue<T>(this IEnumerable<T>? values)
    {
        var list = values as IReadOnlyList<T> ?? values?.ToArray() ?? [];
        return list.Count == 0 ? default : list[Random.Shared.Next(list.Count)];
    }

    /// <summary>A random number between two bounds.</summary>
    public static float Between(this Random random, float from, float to) => from + (to - from) * random.NextSingle();

    public static bool IsEmpty<T>([NotNullWhen(false)] this IEnumerable<T>? values) => values is null || !values.Any();

    public static bool IsEmpty([NotNullWhen(false)] this string? s) => string.IsNullOrEmpty(s);

    public static IEnumerable<T> OrEmptyIfNull<T>(this IEnumerable<T>? values) => values ?? [];

    /// <summary>The member of that name, ignoring case. Throws if there is none.</summary>
    public static T ToEnum<T>(this string s) where T : struct, Enum
    {
        foreach (var name in Enum.GetNames<T>())
        {
            if (name.Equals(s, StringComparison.OrdinalIgnoreCase))
                return Enum.Parse<T>(name);
        }

        throw new ArgumentException($"{typeof(T).Name} has no member {s}");
    }

    /// <summary>Always false. The chat screens ask for it.</summary>
    public static bool IsEditor() => false;
}
