using System.Xml;
using System.Xml.Linq;

namespace Ironveil.Engine;

/// <summary>
/// Reads a template: an XML file of objects with their components and values. Each element name has a builder that
/// creates the object. Everything that elements share (name, class, field, calls, children) is read here. An error is
/// reported with file and line, and the rest of the template still works.
/// </summary>
public static class TemplateReader
{
    /// <summary>Creates the object of an element and reads the attributes that only this element has.</summary>
    public delegate SceneObject Builder(TemplateNode node);

    static readonly Dictionary<string, Builder> Builders = new()
    {
        ["Object"] = BuildObject,
        ["Include"] = BuildInclude,
        ["Map"] = SceneMap.Build,
    };

    /// <summary>Raised for every error: file, line, message.</summary>
    public static event Action<string, int, string>? ErrorFound;

    static TemplateReader() => ScreenElements.Register();

    public static void AddElement(string name, Builder builder) => Builders[name] = builder;

    internal static SceneObject? Read(AssetFile file)
    {
        var root = Parse(file);
        if (root is null)
            return null;

        var template = new TemplateFile(file);
        var created = Build(new TemplateNode(template, root, parent: null));
        created.Name = System.IO.Path.GetFileName(file.Path);
        template.Finish(created);
        return created;
    }

    /// <summary>
    /// Creates the top-level objects of a scene file. If the scene has a kind, the objects of that kind come first,
    /// around the map that the scene names.
    /// </summary>
    internal static SceneObject[] ReadScene(AssetFile file)
    {
        var root = Parse(file);
        if (root is null)
            return [];

        if (root.Attribute("kind") is not { } kind)
            return BuildScene(file, root);

        if (file.Source.Find("SceneKinds/" + kind.Value, ".xml") is not { } shared || Parse(shared) is not { } objects)
        {
            Report(file.FullName, ((IXmlLineInfo)kind).LineNumber, $"unknown kind of scene {kind.Value}");
            return [];
        }

        objects.Element("Map")?.SetAttributeValue("file", root.Attribute("map")?.Value);
        return [.. BuildScene(shared, objects), .. BuildScene(file, root)];
    }

    static SceneObject[] BuildScene(AssetFile file, XElement root)
    {
        var template = new TemplateFile(file);
        var created = root.Elements().Select(e => Build(new TemplateNode(template, e, parent: null))).ToArray();
        template.Finish(created);
        return created;
    }

    /// <summary>The game's own scenes are in the folder Scenes, those of downloaded packs in Scene.</summary>
    internal static AssetFile? FindScene(AssetSource source, string name) =>
        source.Find("Scenes/" + name, ".xml") ?? source.Find("Scene/" + name, ".xml");

    /// <summary>The path of the scene's map, read without creating the scene. Safe to call from any thread.</summary>
    internal static string? MapOfScene(AssetFile file)
    {
        var root = Parse(file);
        return (root?.Attribute("map") ?? root?.Element("Map")?.Attribute("file"))?.Value;
    }

    /// <summary>
    /// Reads a file only to find its errors. The theme checks itself, and a kind of scene is checked with the scenes
    /// that use it.
    /// </summary>
    internal static void Check(AssetFile file)
    {
        if (file.Path.StartsWith("Scenes/", StringComparison.OrdinalIgnoreCase))
            ReadScene(file);
        else if (Parse(file) is { Name.LocalName: not ("Theme" or "Scene") })
            file.Source.Load<SceneObject>(file.Path);
    }

    static XElement? Parse(AssetFile file)
    {
        try
        {
            using var reader = XmlReader.Create(file.FullName,
                new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit });
            return XDocument.Load(reader, LoadOptions.SetLineInfo).Root;
        }
        catch (XmlException e)
        {
            Report(file.FullName, e.LineNumber, e.Message);
            return null;
        }
    }

    /// <summary>Creates the object of an element, and everything below it.</summary>
    internal static SceneObject Build(TemplateNode node)
    {
        SceneObject created;
        if (Builders.TryGetValue(node.Element.Name.LocalName, out var builder))
        {
            created = builder(node);
        }
        else
        {
            node.Report($"unknown element <{node.Element.Name.LocalName}>");
            node.IgnoreAttributes();
            created = new SceneObject(node.Element.Name.LocalName,
                node.Parent?.Object.Transform is UiRect ? new UiRect() : null);
        }

        node.Object = created;
        if (node.Parent is { } above)
        {
            created.Transform.AttachTo((above.ChildHolder ?? above.Object).Transform);
            created.Transform.Settle();
        }

        node.ReadCommon();
        foreach (var child in node.Element.Elements())
        {
            if (child.Name.LocalName == "Component")
                node.ReadComponent(child);
            else if (!node.OwnChildren.Contains(child.Name.LocalName))
                Build(new TemplateNode(node.File, child, node));
        }

        node.Finished?.Invoke();
        return created;
    }

    static SceneObject BuildObject(TemplateNode node)
    {
        if (node.Parent?.Object.Transform is UiRect)
        {
            var rect = new UiRect();
            ScreenElements.ReadPosition(node, rect, default);
            return new SceneObject("Object", rect);
        }

        var created = new SceneObject("Object");
        node.ReadPlace(created.Transform);
        return created;
    }

    /// <summary>
    /// Creates a copy of another template with its own fields and calls. A material replaces those of all its models.
    /// </summary>
    static SceneObject BuildInclude(TemplateNode node)
    {
        var path = node.Text("template", "");
        if (node.File.Source.Load<SceneObject>(path) is not { } template)
        {
            node.Report($"unknown template {path}");
            node.IgnoreAttributes();
            return new SceneObject(path, node.Parent?.Object.Transform is UiRect ? new UiRect() : null);
        }

        var created = Copier.Copy(template);
        if (created.Transform is UiRect)
            ScreenElements.ReadInclude(node, created);
        else
            node.ReadPlace(created.Transform);

        if (node.Read<Material?>("material", null) is { } material)
        {
            foreach (var renderer in created.GetAllBelow<ModelRenderer>(includeHidden: true))
                renderer.Materials = [material];
        }

        return created;
    }

    internal static void Report(string file, int line, string what)
    {
        ErrorFound?.Invoke(file, line, what);
        Log.Error($"{file}({line}): {what}");
    }
}
