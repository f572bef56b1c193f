using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;

namespace Ironveil.Engine;

/// <summary>An element of a template while its object is being created.</summary>
public sealed class TemplateNode
{
    static readonly string[] CommonAttributes = ["name", "class", "field", "active", "layer", "tag"];

    readonly TemplateFile file;
    readonly XElement element;

    /// <summary>The names of the attributes that were read. All others are reported as unknown.</summary>
    readonly List<string> readAttributes = [];

    /// <summary>The component classes that the element names and that were not added yet.</summary>
    readonly List<Type> classes = [];

    /// <summary>The components added for these classes.</summary>
    readonly List<Component> added = [];
    readonly bool hasUnknownClass;

    internal TemplateNode(TemplateFile file, XElement element, TemplateNode? parent)
    {
        this.file = file;
        this.element = element;
        Parent = parent;
        foreach (var name in NamesIn("class"))
        {
            if (Classes.Find(name) is { } type)
            {
                classes.Add(type);
                continue;
            }

            Report($"unknown component class {name}");
            // The unknown attributes may be values of the missing class, so don't report them too.
            hasUnknownClass = true;
        }
    }

    public TemplateFile File => file;

    public XElement Element => element;

    /// <summary>The parent element; null at the top level.</summary>
    public TemplateNode? Parent { get; }

    /// <summary>Set by the builder, so not available until the builder has finished.</summary>
    public SceneObject Object { get; internal set; } = null!;

    /// <summary>The object that receives the children, if it isn't <see cref="Object"/> itself.</summary>
    public SceneObject? ChildHolder { get; set; }

    /// <summary>Names of child elements that the builder reads itself.</summary>
    public HashSet<string> OwnChildren { get; } = [];

    /// <summary>Called when the children exist too.</summary>
    public Action? Finished { get; set; }

    public void Report(string message) =>
        TemplateReader.Report(file.FullName, ((IXmlLineInfo)element).LineNumber, message);

    public bool Has(string attribute) => element.Attribute(attribute) is not null;

    public string Text(string attribute, string defaultValue) => ReadText(attribute) ?? defaultValue;

    public float Number(string attribute, float defaultValue) => Read(attribute, defaultValue);

    public bool Flag(string attribute, bool defaultValue = false) => Read(attribute, defaultValue);

    public T Read<T>(string attribute, T defaultValue)
    {
        if (ReadText(attribute) is not { } text)
            return defaultValue;

        if (TemplateValue.TryRead(text, typeof(T), file.Source, out var value))
            return (T)value!;

        Report(TemplateValue.DescribeError(attribute, text, typeof(T)));
        return defaultValue;
    }

    string? ReadText(string attribute)
    {
        readAttributes.Add(attribute);
        return element.Attribute(attribute)?.Value;
    }

    /// <summary>The names in an attribute that may contain several, separated by spaces.</summary>
    string[] NamesIn(string attribute) =>
        (element.Attribute(attribute)?.Value ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Marks all attributes as read, so that none is reported as unknown.</summary>
    internal void IgnoreAttributes() => readAttributes.AddRange(element.Attributes().Select(a => a.Name.LocalName));

    /// <summary>
    /// Reads position, rotation and scale of a 3D object: at, turn and scale. Values that the element leaves out stay
    /// unchanged.
    /// </summary>
    public void ReadPlace(Transform transform)
    {
        transform.LocalPosition = Read("at", transform.LocalPosition);
        transform.LocalEuler = Read("turn", transform.LocalEuler);
        if (Text("scale", "") is { Length: > 0 } scale)
            transform.LocalScale = scale.Contains(' ') ? Read("scale", Vector3.One) : new Vector3(Read("scale", 1f));
    }

    /// <summary>Adds the component that the element stands for, or the derived class that the template names.</summary>
    public T Add<T>(SceneObject target) where T : Component, new()
    {
        var derived = classes.FindIndex(c => typeof(T).IsAssignableFrom(c));
        if (derived < 0)
            return target.Add<T>();

        var component = (T)target.Add(classes[derived]);
        classes.RemoveAt(derived);
        added.Add(component);
        return component;
    }

    /// <summary>Connects the method that an attribute names to an event of a control.</summary>
    public void Connect(string attribute, Action<TemplateCall> add, Type? valueType = null)
    {
        if (ReadText(attribute) is { } text)
            file.Connect(this, () => ConnectNow(text, add, valueType));
    }

    /// <summary>
    /// The method belongs to the nearest class that has it, on this object or on one above it. "name.Method" starts
    /// the search at another object.
    /// </summary>
    void ConnectNow(string text, Action<TemplateCall> add, Type? valueType)
    {
        var open = text.IndexOf('(');
        var path = open < 0 ? text : text[..open];
        var argument = open < 0 ? "" : text[(open + 1)..].TrimEnd(')').Trim();
        var start = Object;
        var dot = path.LastIndexOf('.');
        if (dot > 0)
        {
            if (file.Find(path[..dot]) is not { } named)
            {
                Report($"unknown object named {path[..dot]}");
                return;
            }

            start = named;
        }

        var name = path[(dot + 1)..];
        var methodExists = false;
        for (var current = start; current is not null; current = current.Transform.Parent?.Owner)
        {
            foreach (var component in current.Components)
            {
                if (ClassInfo.IsOfEngine(component.GetType()))
                    continue;

                foreach (var method in ClassInfo.Of(component.GetType()).Methods(name))
                {
                    methodExists = true;
                    if (TryCall(component, method, argument, valueType) is not { } call)
                        continue;

                    add(call);
                    return;
                }
            }
        }

        Report(methodExists
            ? $"{name} does not take {(argument == "" ? "the value of this control" : argument)}"
            : $"no class above has a method {name}");
    }

    /// <summary>
    /// Returns null if the method doesn't take the argument or, without one, the value of the control.
    /// </summary>
    TemplateCall? TryCall(Component target, MethodInfo method, string argument, Type? valueType)
    {
        var parameters = method.GetParameters();
        if (argument == "")
        {
            var takesValue = valueType is not null && parameters.Length == 1
                && parameters[0].ParameterType.IsAssignableFrom(valueType);
            return parameters.Length == 0 || takesValue ? new TemplateCall(target, method) : null;
        }

        return parameters.Length == 1 && TryResolve(argument, parameters[0].ParameterType, out var constant)
            ? new TemplateCall(target, method, constant)
            : null;
    }

    /// <summary>
    /// Reads what all elements share: name, flags, additional components, and where the object is put.
    /// </summary>
    internal void ReadCommon()
    {
        if (element.Attribute("name") is { } name)
            Object.Name = name.Value;

        Object.Tag = element.Attribute("tag")?.Value ?? Object.Tag;
        // The layer only counts as read after IgnoreAttributes. The element is unknown then, which was reported.
        if (element.Attribute("layer") is { } layer && !readAttributes.Contains("layer"))
        {
            if (Layers.NumberOf(layer.Value) is var number and >= 0)
                Object.Layer = number;
            else
                Report($"unknown layer {layer.Value}");
        }

        if (element.Attribute("active") is { } active)
            Object.SetActive(active.Value != "false");

        foreach (var type in classes)
        {
            // The object may have the class already: some elements add one, and the game adds one to translated texts.
            var existing = Object.Components.FirstOrDefault(c => c.GetType() == type && !added.Contains(c));
            added.Add(existing ?? Object.Add(type));
        }

        file.Add(Object);
        foreach (var attribute in element.Attributes())
        {
            var attributeName = attribute.Name.LocalName;
            if (!readAttributes.Contains(attributeName) && !CommonAttributes.Contains(attributeName))
                SetUnknownAttribute(attribute);
        }

        foreach (var component in added)
            file.Check(this, () => CheckFilled(component));

        foreach (var target in NamesIn("field"))
            file.Connect(this, () => Fill(target));
    }

    /// <summary>
    /// Treats an attribute that the element doesn't know as a value of one of the classes that the template names.
    /// </summary>
    void SetUnknownAttribute(XAttribute attribute)
    {
        var named = added.Find(c => Has(c, attribute));
        // An included template may already have the class.
        named ??= Object.Components.FirstOrDefault(c => !ClassInfo.IsOfEngine(c.GetType()) && Has(c, attribute));
        if (named is not null)
        {
            SetLater(named, attribute);
            return;
        }

        if (!hasUnknownClass)
            Report($"<{element.Name.LocalName}> has no attribute {attribute.Name.LocalName}");
    }

    static bool Has(Component component, XAttribute value) =>
        ClassInfo.Of(component.GetType()).Member(value.Name.LocalName) is not null;

    /// <summary>Adds another component, with its values as attributes.</summary>
    internal void ReadComponent(XElement componentElement)
    {
        var node = new TemplateNode(file, componentElement, this) { Object = Object };
        foreach (var type in node.classes)
        {
            var component = Object.Add(type);
            foreach (var attribute in componentElement.Attributes())
            {
                if (attribute.Name.LocalName != "class")
                    node.SetLater(component, attribute);
            }

            file.Check(node, () => node.CheckFilled(component));
        }
    }

    /// <summary>
    /// Sets a field or property to the value of an attribute, once all objects of the template exist.
    /// </summary>
    void SetLater(Component component, XAttribute attribute) => file.Connect(this, () =>
    {
        var name = attribute.Name.LocalName;
        if (ClassInfo.Of(component.GetType()).Member(name) is not { } member)
            Report($"{component.GetType().Name} has no value {name}");
        else if (!TryResolve(attribute.Value, ClassInfo.TypeOf(member), out var value))
            Report(TemplateValue.DescribeError(name, attribute.Value, ClassInfo.TypeOf(member)));
        else
            ClassInfo.Set(member, component, value);
    });

    /// <summary>The object named "#name", or the children of "#name/*".</summary>
    IEnumerable<SceneObject?> Named(string reference)
    {
        if (!reference.EndsWith("/*", StringComparison.Ordinal))
            return [file.Find(reference[1..])];

        return file.Find(reference[1..^2])?.Transform.Children.Select(c => (SceneObject?)c.Owner) ?? [null];
    }

    /// <summary>
    /// Converts a value. "#name" refers to an object of this template or one of its components, and lists also accept
    /// "#name/*" for all children of an object.
    /// </summary>
    bool TryResolve(string text, Type type, out object? value)
    {
        if (!text.StartsWith('#') || type == typeof(string) || type == typeof(Color))
            return TemplateValue.TryRead(text, type, file.Source, out value);

        if (TemplateValue.EntryOf(type) is { } entry)
        {
            var found = text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .SelectMany(Named)
                .Select(o => ObjectOrComponent(o, entry))
                .ToArray();
            value = TemplateValue.Collect(type, entry, found);
            return found.All(f => f is not null);
        }

        value = ObjectOrComponent(file.Find(text[1..]), type);
        return value is not null;
    }

    /// <summary>
    /// What a field of that type refers to: the object, its transform, or a component on or below it.
    /// </summary>
    static object? ObjectOrComponent(SceneObject? from, Type type)
    {
        if (from is null || type.IsInstanceOfType(from))
            return from;

        return type.IsInstanceOfType(from.Transform) ? from.Transform : ComponentOf(from, type);
    }

    static Component? ComponentOf(SceneObject from, Type type)
    {
        if (from.Get(type) is { } component)
            return component;

        foreach (var child in from.Transform.Children)
        {
            if (ComponentOf(child.Owner, type) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>
    /// Stores this object in a field of the nearest class above that has it: Name, Name[3] or Name[3].Member.
    /// </summary>
    void Fill(string path)
    {
        var steps = path.Split('.');
        var first = steps[0].Split('[')[0];
        for (var current = Object; current is not null; current = current.Transform.Parent?.Owner)
        {
            foreach (var component in current.Components)
            {
                if (ClassInfo.IsOfEngine(component.GetType())
                    || ClassInfo.Of(component.GetType()).Member(first) is null)
                    continue;

                if (!TemplateValue.Store(component, steps, 0, type => ObjectOrComponent(Object, type)))
                    Report($"{component.GetType().Name}.{path} can't hold this <{element.Name.LocalName}>");

                return;
            }
        }

        Report($"no class above has a field {first}");
    }

    /// <summary>
    /// Reports public fields for objects of the template that are still empty, unless they are marked as optional or
    /// not stored.
    /// </summary>
    void CheckFilled(Component component)
    {
        foreach (var field in ClassInfo.Of(component.GetType()).Required)
        {
            var name = $"{component.GetType().Name}.{field.Name}";
            var value = field.GetValue(component);
            if (value is null)
                Report($"{name} is not filled");
            else if (value is IList entries && entries.Contains(null))
                Report($"{name}[{entries.IndexOf(null).ToString(CultureInfo.InvariantCulture)}] is not filled");
        }
    }
}
