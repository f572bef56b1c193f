/*
 * Turns template texts into typed values and writes values into fields reached by a path of steps.
 * TryRead picks a conversion by the target type, calls itself for the entries of arrays and lists,
 * and falls back on loading an asset. Store descends one step per call through its local NewValue,
 * asks the callback for a value only at the last step, and writes fields on the way back up. The
 * delegates in Loaders are the only state kept between calls.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Ironveil.Engine;

/// <summary>Converts the texts of a template to values, and stores values in fields by path.</summary>
static class TemplateValue
{
    /// <summary>
    /// The highest index a path may name, itself included. It bounds how far Store pads a short
    /// list when an index is mistyped.
    /// </summary>
    const int MaxEntries = 10_000;

    /// <summary>
    /// Holds one delegate per asset type. Loader reads and fills it only while holding a lock on
    /// the dictionary.
    /// </summary>
    static readonly Dictionary<Type, Func<AssetSource, string, object?>> Loaders = [];

    public static string DescribeError(string name, string text, Type type) => type == typeof(Sprite)
        ? $"unknown picture {text}"
        : $"{name}=\"{text}\" is not a {type.Name}";

    /// <summary>The type of the entries of an array or a list; null for other types.</summary>
    public static Type? EntryOf(Type type)
    {
        if (type.IsArray)
            return type.GetElementType();

        var isList = type.IsGenericType && typeof(IList).IsAssignableFrom(type);
        return isList ? type.GenericTypeArguments[0] : null;
    }

    /// <summary>Converts a text to a value of a type. Returns false if the text doesn't fit.</summary>
    public static bool TryRead(string text, Type type, AssetSource source, out object? value)
    {
        value = null;
        // A nullable int is read as an int, because a boxed int can be stored in a field of either
        // type.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string) || type == typeof(object))
        {
            value = text;
            return true;
        }

        if (type.IsEnum)
            return Enum.TryParse(type, text, ignoreCase: true, out value);

        if (type == typeof(bool))
        {
            value = text == "true";
            return text is "true" or "false";
        }

        if (type == typeof(Color))
        {
            var found = Color.TryParse(text, out var color);
            value = color;
            return found;
        }

        if (type.IsPrimitive)
            return TryNumber(text, type, out value);

        if (type == typeof(Vector2) || type == typeof(Vector3) || type == typeof(Vector4))
            return TryVector(text, type, out value);

        if (EntryOf(type) is { } entry)
        {
            // Entries that contain spaces need bars: "1 2|3 4" gives two Vector2 entries, while "1
            // 2 3" gives three ints. Strings are split only at bars, so "Old Gate|Tower" keeps its
            // space.
            var separator = text.Contains('|') || entry == typeof(string) ? '|' : ' ';
            var values = new List<object?>();
            foreach (var part in text.Split(separator,
                StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            {
                if (!TryRead(part, entry, source, out var entryValue))
                    return false;

                values.Add(entryValue);
            }

            // An empty text has no parts, so it gives an empty collection and not null.
            value = Collect(type, entry, values);
            return true;
        }

        if (text.Length == 0)
            return true;

        // Any other class is an asset, named by its path.
        value = type.IsClass ? Loader(type)(source, text) : null;
        return value is not null;
    }

    /// <summary>
    /// Load is generic, so a type known only at run time needs reflection, which the cache limits
    /// to once per type. The type must be a class: a method that returns a value type can't be
    /// bound to a delegate returning object. The lookup by name throws if Load gets a second public
    /// overload.
    /// </summary>
    static Func<AssetSource, string, object?> Loader(Type type)
    {
        lock (Loaders)
        {
            if (!Loaders.TryGetValue(type, out var loader))
            {
                var load = typeof(AssetSource).GetMethod(nameof(AssetSource.Load))!.MakeGenericMethod(type);
                Loaders[type] = loader = load.CreateDelegate<Func<AssetSource, string, object?>>();
            }

            return loader;
        }
    }

    static bool TryNumber(string text, Type type, out object? value)
    {
        try
        {
            // The invariant culture reads "1.5" alike on all systems. A number out of range, such
            // as "300" for a byte, overflows and is reported as false.
            value = Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
            return true;
        }
        catch (Exception e) when (e is FormatException or OverflowException or InvalidCastException)
        {
            value = null;
            return false;
        }
    }

    static bool TryVector(string text, Type type, out object? value)
    {
        Span<float> numbers = stackalloc float[4];
        var count = 0;
        value = null;
        foreach (var part in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // The count is tested first, because a fifth number would be written past the end of
            // the span.
            if (count == 4
                || !float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[count++]))
                return false;
        }

        if (type == typeof(Vector2))
        {
            value = new Vector2(numbers[0], numbers[1]);
            return count == 2;
        }

        if (type == typeof(Vector3))
        {
            value = new Vector3(numbers[0], numbers[1], numbers[2]);
            return count == 3;
        }

        value = new Vector4(numbers[0], numbers[1], numbers[2], numbers[3]);
        return count == 4;
    }

    /// <summary>Creates an array or a list of the values.</summary>
    public static object Collect(Type type, Type entry, IReadOnlyList<object?> values)
    {
        if (type.IsArray)
        {
            var array = Array.CreateInstance(entry, values.Count);
            for (var i = 0; i < values.Count; i++)
                array.SetValue(values[i], i);

            return array;
        }

        var list = (IList)Activator.CreateInstance(type)!;
        foreach (var value in values)
            list.Add(value);

        return list;
    }

    /// <summary>
    /// Follows steps such as "Rows[2]" and "Label" from an object, and stores the value that fits the type found
    /// there.
    /// </summary>
    public static bool Store(object holder, string[] steps, int step, Func<Type, object?> valueFor)
    {
        var open = steps[step].IndexOf('[');
        var hasIndex = open >= 0;
        var name = hasIndex ? steps[step][..open] : steps[step];
        if (ClassInfo.Of(holder.GetType()).Member(name) is not FieldInfo field)
            return false;

        if (!hasIndex)
        {
            // The new value is made before the field is set, so a path that fails further down
            // leaves the fields unchanged. A null from the callback counts as failure.
            if (NewValue(field.FieldType, field.GetValue(holder)) is not { } value)
                return false;

            field.SetValue(holder, value);
            return true;
        }

        if (!int.TryParse(steps[step][(open + 1)..].TrimEnd(']'), out var index) || index is < 0 or > MaxEntries)
            return false;

        if (EntryOf(field.FieldType) is not { } entryType)
            return false;

        // The array or list may be too short, so replace it with a new one.
        var entries = new List<object?>(((IEnumerable?)field.GetValue(holder))?.Cast<object?>() ?? []);
        // Index 4 in a list of two adds entries 2, 3 and 4: defaults for value types, null for
        // classes.
        while (entries.Count <= index)
            entries.Add(entryType.IsValueType ? Activator.CreateInstance(entryType) : null);

        if (NewValue(entryType, entries[index]) is not { } entry)
            return false;

        entries[index] = entry;
        field.SetValue(holder, Collect(field.FieldType, entryType, entries));
        return true;

        // Returns null if no value fits. A changed struct is a copy, so the caller must store it.
        object? NewValue(Type type, object? current)
        {
            if (step == steps.Length - 1)
                return valueFor(type);

            // A missing object on the way is created, even through a non-public constructor. A
            // struct is changed inside its box, which is returned for the caller to write back.
            var holderOfNext = current ?? Activator.CreateInstance(type, true)!;
            return Store(holderOfNext, steps, step + 1, valueFor) ? holderOfNext : null;
        }
    }
}
