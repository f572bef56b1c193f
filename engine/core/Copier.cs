using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Ironveil.Engine;

/// <summary>
/// Makes deep copies of objects. Stored fields are copied. References to objects inside the copied tree point to
/// their copies; everything else, such as pictures and sounds, is shared.
/// </summary>
static class Copier
{
    static readonly Dictionary<Type, FieldInfo[]> Stored = [];

    /// <summary>Whether a class is marked with <see cref="TemplateDataAttribute"/>.</summary>
    static readonly ConcurrentDictionary<Type, bool> TemplateData = [];

    public static SceneObject Copy(SceneObject original)
    {
        var copies = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        var copy = CopyTree(original, copies);
        // Copying fields adds plain data objects to the dictionary, so iterate over a snapshot.
        foreach (var (from, to) in copies.ToArray())
        {
            if (from is Component or Transform)
                CopyFields(from, to, copies);
        }

        return copy;
    }

    static SceneObject CopyTree(SceneObject from, Dictionary<object, object> copies)
    {
        var to = new SceneObject(from.Name, (Transform)Activator.CreateInstance(from.Transform.GetType(), true)!)
        {
            Layer = from.Layer,
            Tag = from.Tag,
        };
        to.SetActive(from.Active);
        copies[from] = to;
        copies[from.Transform] = to.Transform;
        foreach (var component in from.Components)
        {
            if (!component.IsDestroyed)
                copies[component] = to.Add((Component)Activator.CreateInstance(component.GetType(), true)!);
        }

        foreach (var child in from.Transform.Children)
            CopyTree(child.Owner, copies).Transform.AttachTo(to.Transform);

        return to;
    }

    static void CopyFields(object from, object to, Dictionary<object, object> copies)
    {
        var plan = CopyPlan.Of(from.GetType());
        plan.CopyPlain(from, to);
        foreach (var field in plan.Others)
            field.SetValue(to, CopyOf(field.GetValue(from), copies));
    }

    static object? CopyOf(object? value, Dictionary<object, object> copies)
    {
        switch (value)
        {
            case null or string:
                return value;
            case EngineObject:
                return copies.GetValueOrDefault(value, value);
            case Delegate:
                return null;
            case Array { Rank: 1 } array:
                var copied = Array.CreateInstance(array.GetType().GetElementType()!, array.Length);
                for (var i = 0; i < array.Length; i++)
                    copied.SetValue(CopyOf(array.GetValue(i), copies), i);

                return copied;
            case IList list when value.GetType().IsGenericType:
                var copiedList = (IList)Activator.CreateInstance(value.GetType())!;
                foreach (var entry in list)
                    copiedList.Add(CopyOf(entry, copies));

                return copiedList;
        }

        var type = value.GetType();
        var isTemplateData = !type.IsValueType
            && TemplateData.GetOrAdd(type, static t => t.IsDefined(typeof(TemplateDataAttribute), true));
        if (!isTemplateData)
            return value;

        if (copies.TryGetValue(value, out var known))
            return known;

        var data = Activator.CreateInstance(type, true)!;
        copies[value] = data;
        CopyFields(value, data, copies);
        return data;
    }

    /// <summary>The fields that a copy takes over: public fields, and private ones marked as stored.</summary>
    public static FieldInfo[] FieldsOf(Type type)
    {
        lock (Stored)
        {
            if (Stored.TryGetValue(type, out var known))
                return known;

            var found = new List<FieldInfo>();
            for (var current = type;
                current is not null && current != typeof(EngineObject) && current != typeof(object);
                current = current.BaseType)
            {
                const BindingFlags declaredFields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic
                    | BindingFlags.DeclaredOnly;
                foreach (var field in current.GetFields(declaredFields))
                {
                    var isStored = field.IsPublic
                        ? !field.IsDefined(typeof(NotStoredAttribute))
                        : field.IsDefined(typeof(StoredAttribute));
                    if (isStored && !typeof(Delegate).IsAssignableFrom(field.FieldType))
                        found.Add(field);
                }
            }

            return Stored[type] = found.ToArray();
        }
    }
}
