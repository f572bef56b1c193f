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
    static readonly ConcurrentDictionary<Type, bool> TemplateData = [];

    public static SceneObject Copy(SceneObject original)
    {
        var twins = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        var copy = CopyTree(original, twins);
        // Copying fields adds plain data objects to the dictionary, so iterate over a snapshot.
        foreach (var (from, to) in twins.ToArray())
        {
            if (from is Component or Transform)
                CopyFields(from, to, twins);
        }

        return copy;
    }

    static SceneObject CopyTree(SceneObject from, Dictionary<object, object> twins)
    {
        var to = new SceneObject(from.Name, (Transform)Activator.CreateInstance(from.Transform.GetType(), true)!)
        {
            Layer = from.Layer,
            Tag = from.Tag,
        };
        to.SetActive(from.Active);
        twins[from] = to;
        twins[from.Transform] = to.Transform;
        foreach (var component in from.Components)
        {
            if (!component.IsDestroyed)
                twins[component] = to.Add((Component)Activator.CreateInstance(component.GetType(), true)!);
        }

        foreach (var child in from.Transform.Children)
            CopyTree(child.Owner, twins).Transform.AttachTo(to.Transform);

        return to;
    }

    static void CopyFields(object from, object to, Dictionary<object, object> twins)
    {
        var plan = CopyPlan.Of(from.GetType());
        plan.CopyPlain(from, to);
        foreach (var field in plan.Others)
            field.SetValue(to, Twin(field.GetValue(from), twins));
    }

    static object? Twin(object? value, Dictionary<object, object> twins)
    {
        switch (value)
        {
            case null or string:
                return value;
            case EngineObject:
                return twins.GetValueOrDefault(value, value);
            case Delegate:
                return null;
            case Array { Rank: 1 } array:
                var copied = Array.CreateInstance(array.GetType().GetElementType()!, array.Length);
                for (var i = 0; i < array.Length; i++)
                    copied.SetValue(Twin(array.GetValue(i), twins), i);

                return copied;
            case IList list when value.GetType().IsGenericType:
                var fresh = (IList)Activator.CreateInstance(value.GetType())!;
                foreach (var entry in list)
                    fresh.Add(Twin(entry, twins));

                return fresh;
        }

        var type = value.GetType();
        if (type.IsValueType
            || !TemplateData.GetOrAdd(type, static t => t.IsDefined(typeof(TemplateDataAttribute), true)))
            return value;

        if (twins.TryGetValue(value, out var known))
            return known;

        var data = Activator.CreateInstance(type, true)!;
        twins[value] = data;
        CopyFields(value, data, twins);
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
            for (var at = type; at is not null && at != typeof(EngineObject) && at != typeof(object); at = at.BaseType)
            {
                const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic
                    | BindingFlags.DeclaredOnly;
                foreach (var field in at.GetFields(own))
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
