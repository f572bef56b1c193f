using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Ironveil.Client;

// Deep copies of records.
public static partial class Util
{
    /// <summary>
    /// Copies an object with everything it contains. Objects that were shared inside the original are shared inside
    /// the copy. Classes need a constructor without parameters.
    /// </summary>
    public static T DeepClone<T>(T obj)
    {
        if (obj is null)
            throw new ArgumentException("Object cannot be null.");

        return (T)Copy(obj, new Dictionary<object, object>(ReferenceEqualityComparer.Instance))!;
    }

    /// <summary>Copies the player's records.</summary>
    public static T SerializableDeepClone<T>(T obj) => DeepClone(obj);

    /// <summary>
    /// Makes an object equal to a new one, so that no field can be forgotten. They share their lists, so the new one
    /// must not be used for anything else.
    /// </summary>
    public static void ReplaceFields<T>(T target, T source) where T : class
    {
        foreach (var field in typeof(T).GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
            field.SetValue(target, field.GetValue(source));
    }

    static object? Copy(object? value, Dictionary<object, object> copies)
    {
        if (value is null or string || value.GetType() is { IsPrimitive: true } or { IsEnum: true })
            return value;

        if (copies.TryGetValue(value, out var known))
            return known;

        var type = value.GetType();
        switch (value)
        {
            case ValueType:
                // Box the value again, because lists and arrays inside it are copied too.
                var box = RuntimeHelpers.GetObjectValue(value)!;
                CopyFields(value, box, copies);
                return box;
            case Array { Rank: 1 } array:
                var fresh = Array.CreateInstance(type.GetElementType()!, array.Length);
                copies.Add(value, fresh);
                for (var i = 0; i < array.Length; i++)
                    fresh.SetValue(Copy(array.GetValue(i), copies), i);

                return fresh;
            case Array or Delegate:
                throw new ArgumentException("Unknown type");
        }

        var copy = Activator.CreateInstance(type, true)!;
        copies.Add(value, copy);
        switch (value)
        {
            // Collections are copied entry by entry, because their private fields depend on the original entries.
            case IDictionary entries:
                foreach (DictionaryEntry entry in entries)
                    ((IDictionary)copy).Add(Copy(entry.Key, copies)!, Copy(entry.Value, copies));

                break;
            case IList entries:
                foreach (var entry in entries)
                    ((IList)copy).Add(Copy(entry, copies));

                break;
            default:
                CopyFields(value, copy, copies);
                break;
        }

        return copy;
    }

    static void CopyFields(object from, object to, Dictionary<object, object> copies)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic
            | BindingFlags.DeclaredOnly;
        for (var type = from.GetType(); type is not null; type = type.BaseType)
        {
            foreach (var field in type.GetFields(own))
            {
                if (field.GetValue(from) is { } value)
                    field.SetValue(to, Copy(value, copies));
            }
        }
    }
}
