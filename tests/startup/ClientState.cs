using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Ironveil.Tests;

/// <summary>
/// Reads all values that the client's static fields lead to, and changes them. So a test notices what is left of an
/// account or a room, even in fields that nobody has thought of.
/// </summary>
static class ClientState
{
    const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Assembly Client = typeof(UserInfo).Assembly;

    static readonly FieldInfo[] StaticFields = Client.GetTypes()
        .SelectMany(WithBases)
        .Distinct()
        // The engine's settings, which a match changes too.
        .Append(typeof(Quality))
        .Where(type => !type.ContainsGenericParameters && !type.Name.Contains('<'))
        .SelectMany(type => type.GetFields(Declared | BindingFlags.Static))
        .Where(field => !field.IsLiteral)
        .ToArray();

    /// <summary>All values by the path that leads to them.</summary>
    /// <param name="ignored">Fields to leave out, such as <c>UIManager.moves</c>.</param>
    /// <param name="records">Where to begin; with all static fields if there are none.</param>
    public static SortedDictionary<string, string> Read(ICollection<string> ignored, params object[] records)
    {
        var values = new SortedDictionary<string, string>(StringComparer.Ordinal);
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        foreach (var record in records)
            Add(record.GetType().Name, record);

        foreach (var field in records.Length > 0 ? [] : StaticFields)
            AddField("", field, owner: null);

        return values;

        void AddField(string path, FieldInfo field, object? owner)
        {
            if (!ignored.Contains(NameOf(field)))
                Add($"{path}/{NameOf(field)}", field.GetValue(owner));
        }

        void Add(string path, object? value)
        {
            switch (value)
            {
                // Buffers still contain old messages.
                case byte[]:
                // Only services are components that live longer than a scene.
                case Component when path.Count(c => c == '/') > 1:
                    return;
                case null or string or Enum or IFormattable:
                    values[path] = $"{value}";
                    return;
                case Delegate methods:
                    values[path] = string.Join(' ', methods.GetInvocationList().Select(m => m.Method.Name));
                    return;
            }

            var type = value.GetType();
            if (type.IsPrimitive)
                values[path] = $"{value}";
            else if (!type.IsValueType && !seen.Add(value))
                return;
            else if (value is IEnumerable entries and not Component)
                AddEntries(path, value is IDictionary map ? map.Values : entries);
            else if (type.Assembly == Client || type.IsValueType)
                AddFields(path, value);
        }

        void AddEntries(string path, IEnumerable entries)
        {
            var count = 0;
            foreach (var entry in entries)
                Add($"{path}[{count++}]", entry);

            values[path] = $"{count} entries";
        }

        void AddFields(string path, object value)
        {
            foreach (var type in WithBases(value.GetType()))
            {
                foreach (var field in type.GetFields(Declared | BindingFlags.Instance))
                    AddField(path, field, value);
            }
        }
    }

    /// <summary>Changes numbers, texts and switches in static fields and records, and adds an entry to their lists.</summary>
    /// <param name="ignored">Fields to leave as they are, or their classes.</param>
    public static void Change(ICollection<string> ignored, params object[] records)
    {
        foreach (var field in StaticFields.Where(f => !f.IsInitOnly && MayChange(f)))
            Change(field, owner: null);

        foreach (var record in records)
        {
            foreach (var field in record.GetType().GetFields(Declared | BindingFlags.Instance).Where(MayChange))
                Change(field, record);
        }

        bool MayChange(FieldInfo field) => field.GetCustomAttribute<UnusedAttribute>() is null
            && !ignored.Contains(NameOf(field)) && !ignored.Contains(field.DeclaringType!.Name);
    }

    static void Change(FieldInfo field, object? owner)
    {
        var type = field.FieldType;
        switch (field.GetValue(owner))
        {
            case IDictionary map:
                var types = type.GetGenericArguments();
                map[Another(types[0], null)!] = Another(types[1], null);
                break;
            case IList { IsFixedSize: false } list:
                list.Add(Another(type.GetGenericArguments()[0], null));
                break;
            case var value when type.IsPrimitive || type.IsEnum || type == typeof(string):
                field.SetValue(owner, Another(type, value));
                break;
            case null when owner is not null && type.Assembly == Client && !type.IsSubclassOf(typeof(Component)):
                field.SetValue(owner, RuntimeHelpers.GetUninitializedObject(type));
                break;
        }
    }

    static object? Another(Type type, object? value)
    {
        const int number = 77;
        if (type == typeof(string))
            return "left";

        if (type == typeof(bool))
            return value is not true;

        if (type.IsEnum)
            return Enum.GetValues(type).Cast<object>().First(v => !v.Equals(value));

        return type.IsPrimitive ? Convert.ChangeType(number, type) : Activator.CreateInstance(type);
    }

    static IEnumerable<Type> WithBases(Type type)
    {
        for (var t = type; t is not null && (t.Assembly == Client || type.IsValueType); t = t.BaseType)
            yield return t;
    }

    /// <summary>The class and the field, or the property for which the compiler has created the field.</summary>
    static string NameOf(FieldInfo field)
    {
        var name = field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>')] : field.Name;
        var type = field.DeclaringType!;
        return type.IsGenericType ? $"{type.GetGenericArguments()[0].Name}.{name}" : $"{type.Name}.{name}";
    }
}
