using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Ironveil.Engine;

/// <summary>Turns the texts of a template into values, and puts values into fields by their path.</summary>
static class TemplateValue
{
    public static bool TryRead(string text, Type type, AssetSource source, out object? value)
    {
        value = null;
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string) || type == typeof(object))
        {
            value = text;
            return true;
        }

        if (type.IsEnum)
            return Enum.TryParse(type, text, out value);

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

        var entry = type.IsArray ? type.GetElementType() : typeof(IList).IsAssignableFrom(type) && type.IsGenericType ? type.GenericTypeArguments[0] : null;
        if (entry is not null)
        {
            var separator = text.Contains('|') || entry == typeof(string) ? '|' : ' ';
            var values = new List<object?>();
            foreach (var part in text.Split(separator, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            {
                if (!TryRead(part, entry, source, out var one))
                    return false;

                values.Add(one);
            }

            value = Collect(type, entry, values);
            return true;
        }

        if (text.Length == 0)
            return true;

        // Anything else is an asset, named by its path.
        var load = typeof(AssetSource).GetMethod(nameof(AssetSource.Load))!.MakeGenericMethod(type);
        value = load.Invoke(source, [text]);
        return value is not null;
    }

    static bool TryNumber(string text, Type type, out object? value)
    {
        try
        {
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
            if (count == 4 || !float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[count++]))
                return false;
        }

        value = type == typeof(Vector2) ? new Vector2(numbers[0], numbers[1])
            : type == typeof(Vector3) ? new Vector3(numbers[0], numbers[1], numbers[2])
            : new Vector4(numbers[0], numbers[1], numbers[2], numbers[3]);
        return count == (type == typeof(Vector2) ? 2 : type == typeof(Vector3) ? 3 : 4);
    }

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

    /// <summary>Follows steps such as "Rows[2]" and "Label" from an object and stores what fits the type found there.</summary>
    public static bool Put(object holder, string[] steps, int at, Func<Type, object?> valueFor)
    {
        var open = steps[at].IndexOf('[');
        var name = open < 0 ? steps[at] : steps[at][..open];
        var index = open < 0 ? -1 : int.Parse(steps[at][(open + 1)..^1], CultureInfo.InvariantCulture);
        FieldInfo? field = null;
        for (var type = holder.GetType(); type is not null && field is null; type = type.BaseType)
            field = type.GetField(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly);

        if (field is null)
            return false;

        var isLast = at == steps.Length - 1;
        if (index < 0)
        {
            var value = isLast ? valueFor(field.FieldType) : field.GetValue(holder) ?? Activator.CreateInstance(field.FieldType, true)!;
            if (value is null || !isLast && !Put(value, steps, at + 1, valueFor))
                return false;

            field.SetValue(holder, value);
            return true;
        }

        var entryType = field.FieldType.IsArray ? field.FieldType.GetElementType()! : field.FieldType.GenericTypeArguments.FirstOrDefault();
        if (entryType is null)
            return false;

        var entries = new List<object?>(((IEnumerable?)field.GetValue(holder))?.Cast<object?>() ?? []);
        while (entries.Count <= index)
            entries.Add(entryType.IsValueType ? Activator.CreateInstance(entryType) : null);

        var entry = isLast ? valueFor(entryType) : entries[index] ?? Activator.CreateInstance(entryType, true)!;
        if (entry is null || !isLast && !Put(entry, steps, at + 1, valueFor))
            return false;

        entries[index] = entry;
        field.SetValue(holder, Collect(field.FieldType, entryType, entries));
        return true;
    }
}
