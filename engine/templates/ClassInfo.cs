using System.Reflection;

namespace Ironveil.Engine;

/// <summary>What templates need to know about a class. It is found by reflection once per class.</summary>
sealed class ClassInfo
{
    /// <summary>All members that a class declares itself.</summary>
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic
        | BindingFlags.DeclaredOnly;

    static readonly Dictionary<Type, ClassInfo> Known = [];

    readonly Dictionary<string, MemberInfo> members = [];
    readonly Dictionary<string, MethodInfo[]> methods = [];

    /// <summary>Public fields that every template must fill.</summary>
    public readonly FieldInfo[] Required;

    ClassInfo(Type type)
    {
        // Only stored fields survive copying. Of the engine's own classes, only public members are meant for
        // templates.
        foreach (var field in Copier.FieldsOf(type))
        {
            if (field.IsPublic || !IsOfEngine(field.DeclaringType!))
                members.TryAdd(field.Name, field);
        }

        if (typeof(Component).IsAssignableFrom(type))
            members.TryAdd(nameof(Component.Enabled), typeof(Component).GetProperty(nameof(Component.Enabled))!);

        for (var current = type;
            current is not null && current != typeof(Component) && current != typeof(object);
            current = current.BaseType)
        {
            foreach (var property in current.GetProperties(Own))
            {
                var isWritable = property.GetSetMethod(nonPublic: !IsOfEngine(current)) is not null;
                var isIndexer = property.GetIndexParameters().Length > 0;
                if (isWritable && !isIndexer)
                    members.TryAdd(property.Name, property);
            }

            var ownMethods = current.GetMethods(Own).Where(m => !m.IsGenericMethod && !m.IsSpecialName);
            foreach (var overloads in ownMethods.GroupBy(m => m.Name))
            {
                var ofDerivedClasses = methods.GetValueOrDefault(overloads.Key, []);
                methods[overloads.Key] = [.. ofDerivedClasses, .. overloads];
            }
        }

        Required = Copier.FieldsOf(type).Where(MustBeFilled).ToArray();
    }

    public static ClassInfo Of(Type type)
    {
        lock (Known)
        {
            if (!Known.TryGetValue(type, out var info))
                Known[type] = info = new ClassInfo(type);

            return info;
        }
    }

    /// <summary>A field or a writable property.</summary>
    public MemberInfo? Member(string name) => members.GetValueOrDefault(name);

    /// <summary>All methods of that name. Those of the class itself come before inherited ones.</summary>
    public MethodInfo[] Methods(string name) => methods.GetValueOrDefault(name, []);

    /// <summary>Fields of the engine's own classes are filled by the elements that create them.</summary>
    static bool MustBeFilled(FieldInfo field)
    {
        var type = TemplateValue.EntryOf(field.FieldType) ?? field.FieldType;
        return field.IsPublic && !IsOfEngine(field.DeclaringType!) && typeof(EngineObject).IsAssignableFrom(type)
            && !field.IsDefined(typeof(OptionalAttribute));
    }

    public static bool IsOfEngine(Type type) => type.Assembly == typeof(ClassInfo).Assembly;

    public static Type TypeOf(MemberInfo member) =>
        member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    public static void Set(MemberInfo member, object target, object? value)
    {
        if (member is FieldInfo field)
            field.SetValue(target, value);
        else
            ((PropertyInfo)member).SetValue(target, value);
    }
}
