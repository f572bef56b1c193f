using System.Collections;
using System.Numerics;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;

namespace Ironveil.Engine;

/// <summary>An element of a template while its object is made.</summary>
public sealed class TemplateNode(TemplateFile file, XElement element, TemplateNode? above)
{
    readonly HashSet<string> read = ["name", "class", "field", "active", "layer", "tag"];

    public TemplateFile File => file;

    public XElement Element => element;

    public SceneObject Object { get; internal set; } = null!;

    /// <summary>Where the children go, if not below the object itself.</summary>
    public SceneObject? ChildHolder { get; set; }

    /// <summary>Names of child elements that the builder reads itself.</summary>
    public HashSet<string> OwnChildren { get; } = [];

    /// <summary>Called when the children are there too.</summary>
    public Action? Finished { get; set; }

    int Line => ((IXmlLineInfo)element).LineNumber;

    public void Report(string what) => TemplateReader.Report(file.FullName, Line, what);

    public bool Has(string attribute) => element.Attribute(attribute) is not null;

    public string Text(string attribute, string otherwise) => Raw(attribute) ?? otherwise;

    public float Number(string attribute, float otherwise) => Read(attribute, otherwise);

    public bool Flag(string attribute, bool otherwise = false) => Read(attribute, otherwise);

    public T Read<T>(string attribute, T otherwise)
    {
        if (Raw(attribute) is not { } text)
            return otherwise;

        if (TemplateValue.TryRead(text, typeof(T), file.Source, out var value))
            return (T)value!;

        Report($"{attribute}=\"{text}\" is no {typeof(T).Name}");
        return otherwise;
    }

    string? Raw(string attribute)
    {
        read.Add(attribute);
        return element.Attribute(attribute)?.Value;
    }

    /// <summary>Place of an object of the 3D world: at, turn and scale.</summary>
    public void ReadPlace(Transform transform)
    {
        transform.LocalPosition = Read("at", Vector3.Zero);
        transform.LocalEuler = Read("turn", Vector3.Zero);
        var scale = Text("scale", "1");
        transform.LocalScale = scale.Contains(' ') ? Read("scale", Vector3.One) : new Vector3(Read("scale", 1f));
    }

    /// <summary>Connects an attribute that names a method to a control's event.</summary>
    public void Connect(string attribute, Action<TemplateCall> add, Type? valueType = null)
    {
        if (Raw(attribute) is { } text)
            file.Later(() => ConnectNow(text, add, valueType));
    }

    void ConnectNow(string text, Action<TemplateCall> add, Type? valueType)
    {
        var open = text.IndexOf('(');
        var path = open < 0 ? text : text[..open];
        var argument = open < 0 ? null : text[(open + 1)..].TrimEnd(')').Trim();
        var start = Object;
        var dot = path.LastIndexOf('.');
        if (dot > 0)
        {
            if (file.Find(path[..dot]) is not { } named)
            {
                Report($"there is no object named {path[..dot]}");
                return;
            }

            start = named;
        }

        var name = path[(dot + 1)..];
        var hasConstant = !string.IsNullOrEmpty(argument);
        for (var at = start; at is not null; at = at.Transform.Parent?.Owner)
        {
            foreach (var component in at.Components)
            {
                if (component is Control || TemplateCall.Find(component.GetType(), name, hasConstant, valueType) is not { } method)
                    continue;

                object? constant = null;
                if (hasConstant && !TemplateValue.TryRead(argument!, method.GetParameters()[0].ParameterType, file.Source, out constant))
                {
                    Report($"{name} does not take {argument}");
                    return;
                }

                add(new TemplateCall(component, method, constant, hasConstant));
                return;
            }
        }

        Report($"no class above has a method {name}" + (hasConstant ? " that takes a value" : ""));
    }

    internal void ReadCommon()
    {
        if (element.Attribute("name") is { } name)
            Object.Name = name.Value;

        Object.Tag = element.Attribute("tag")?.Value ?? Object.Tag;
        if (element.Attribute("layer") is { } layer)
            Object.Layer = Layers.Named(layer.Value) is var number and >= 0 ? number : Fail($"there is no layer {layer.Value}", 0);

        if (element.Attribute("active") is { } active)
            Object.SetActive(active.Value != "false");

        foreach (var className in (element.Attribute("class")?.Value ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (Classes.Find(className) is not { } type)
            {
                Report($"there is no component class {className}");
                continue;
            }

            var component = Object.Add(type);
            foreach (var attribute in element.Attributes())
            {
                if (!read.Contains(attribute.Name.LocalName) && Member(type, attribute.Name.LocalName) is not null)
                {
                    read.Add(attribute.Name.LocalName);
                    SetLater(component, attribute);
                }
            }

            file.Later(() => CheckFilled(component));
        }

        file.Add(Object);
        foreach (var target in (element.Attribute("field")?.Value ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            file.Later(() => Fill(target));

        foreach (var attribute in element.Attributes())
        {
            if (!read.Contains(attribute.Name.LocalName))
                Report($"<{element.Name.LocalName}> has no attribute {attribute.Name.LocalName}");
        }
    }

    T Fail<T>(string what, T value)
    {
        Report(what);
        return value;
    }

    /// <summary>A further component, with its values as attributes.</summary>
    internal void ReadComponent(XElement given)
    {
        var className = given.Attribute("class")?.Value ?? "";
        if (Classes.Find(className) is not { } type)
        {
            Report($"there is no component class {className}");
            return;
        }

        var component = Object.Add(type);
        foreach (var attribute in given.Attributes())
        {
            if (attribute.Name.LocalName != "class")
                SetLater(component, attribute);
        }

        file.Later(() => CheckFilled(component));
    }

    static MemberInfo? Member(Type type, string name)
    {
        for (var at = type; at is not null && at != typeof(EngineObject); at = at.BaseType)
        {
            const BindingFlags flags = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            var member = (MemberInfo?)at.GetField(name, flags) ?? at.GetProperty(name, flags);
            if (member is not null)
                return member;
        }

        return null;
    }

    void SetLater(Component component, XAttribute attribute) => file.Later(() =>
    {
        var member = Member(component.GetType(), attribute.Name.LocalName);
        var type = (member as FieldInfo)?.FieldType ?? (member as PropertyInfo)?.PropertyType;
        if (member is null || type is null)
        {
            Report($"{component.GetType().Name} has no value {attribute.Name.LocalName}");
            return;
        }

        if (!TryResolve(attribute.Value, type, out var value))
        {
            Report($"{attribute.Name.LocalName}=\"{attribute.Value}\" is no {type.Name}");
            return;
        }

        if (member is FieldInfo field)
            field.SetValue(component, value);
        else
            ((PropertyInfo)member).SetValue(component, value);
    });

    /// <summary>A value, or "#name" for an object of this template or a component of it.</summary>
    bool TryResolve(string text, Type type, out object? value)
    {
        if (!text.StartsWith('#') || type == typeof(string) || type == typeof(Color))
            return TemplateValue.TryRead(text, type, file.Source, out value);

        var entry = type.IsArray ? type.GetElementType() : typeof(IList).IsAssignableFrom(type) && type.IsGenericType ? type.GenericTypeArguments[0] : null;
        if (entry is not null)
        {
            var found = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(n => Part(file.Find(n[1..]), entry)).ToArray();
            value = TemplateValue.Collect(type, entry, found);
            return found.All(f => f is not null);
        }

        value = Part(file.Find(text[1..]), type);
        return value is not null;
    }

    /// <summary>What a field of that type means on an object: the object, its transform, or a component on or below it.</summary>
    static object? Part(SceneObject? from, Type type)
    {
        if (from is null || type.IsInstanceOfType(from))
            return from;

        if (type.IsInstanceOfType(from.Transform))
            return from.Transform;

        if (from.Get(type) is { } own)
            return own;

        foreach (var child in from.Transform.Children)
        {
            if (Part(child.Owner, type) is { } found && found is Component)
                return found;
        }

        return null;
    }

    /// <summary>Puts this object into a field of the nearest class above that has it: Name, Name[3] or Name[3].Member.</summary>
    void Fill(string path)
    {
        var steps = path.Split('.');
        var first = steps[0].Split('[')[0];
        for (var at = this; at is not null; at = at.Above)
        {
            foreach (var component in at.Object.Components)
            {
                if (component is Control || component.GetType().Assembly == typeof(TemplateNode).Assembly && at == this || Member(component.GetType(), first) is null)
                    continue;

                if (!TemplateValue.Put(component, steps, 0, type => Part(Object, type)))
                    Report($"{component.GetType().Name}.{path} can't hold this control");

                return;
            }
        }

        Report($"no class above has a field {first}");
    }

    TemplateNode? Above => above;

    /// <summary>Public fields for objects of the template must be filled; others are marked as not stored.</summary>
    void CheckFilled(Component component)
    {
        foreach (var field in Copier.FieldsOf(component.GetType()))
        {
            if (field.IsPublic && field.DeclaringType!.Assembly != typeof(TemplateNode).Assembly
                && typeof(EngineObject).IsAssignableFrom(field.FieldType) && field.GetValue(component) is null
                && !field.IsDefined(typeof(OptionalAttribute)))
                Report($"{component.GetType().Name}.{field.Name} is not filled");
        }
    }
}
