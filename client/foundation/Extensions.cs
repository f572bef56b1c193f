using System.Diagnostics.CodeAnalysis;
using System.Numerics;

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

    /// <summary>The value after a step towards another one, which it never passes.</summary>
    public static float Towards(this float from, float to, float step) =>
        MathF.Abs(to - from) <= step ? to : from + MathF.CopySign(step, to - from);

    /// <inheritdoc cref="Towards(float, float, float)"/>
    public static Vector3 Towards(this Vector3 from, Vector3 to, float step)
    {
        var difference = to - from;
        var length = difference.Length();
        return length <= step ? to : from + difference * (step / length);
    }

    /// <summary>
    /// Moves a vector in a straight line to a target, and stops there. Also returns its average during this time: a
    /// movement that adds up the average covers the same distance at every frame rate.
    /// </summary>
    /// <param name="speed">The change per second.</param>
    public static (Vector3 End, Vector3 Average) Approach(this Vector3 from, Vector3 to, float speed, float duration)
    {
        var end = from.Towards(to, speed * duration);
        if (duration <= 0 || from == to)
            return (end, end);

        // After arriving, the vector stays at the target.
        var movingTime = end == to ? Vector3.Distance(from, to) / speed : duration;
        var average = Vector3.Lerp(to, (from + end) / 2, movingTime / duration);
        return (end, average);
    }

    /// <inheritdoc cref="Towards(float, float, float)"/>
    public static Vector2 Towards(this Vector2 from, Vector2 to, float step) =>
        new Vector3(from, 0).Towards(new Vector3(to, 0), step).AsVector2();

    public static bool IsEmpty<T>([NotNullWhen(false)] this IEnumerable<T>? values) => values is null || !values.Any();

    public static bool IsEmpty([NotNullWhen(false)] this string? s) => string.IsNullOrEmpty(s);

    public static IEnumerable<T> OrEmptyIfNull<T>(this IEnumerable<T>? values) => values ?? [];

    /// <summary>The member with that name, ignoring case. Throws if it doesn't exist.</summary>
    public static T ToEnum<T>(this string memberName) where T : struct, Enum
    {
        foreach (var name in Enum.GetNames<T>())
        {
            if (name.Equals(memberName, StringComparison.OrdinalIgnoreCase))
                return Enum.Parse<T>(name);
        }

        throw new ArgumentException($"{typeof(T).Name} has no member {memberName}");
    }

    /// <summary>Always false. The chat screens ask for it.</summary>
    [Unused]
    public static bool IsEditor() => false;
}
