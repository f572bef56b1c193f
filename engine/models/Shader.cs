namespace Ironveil.Engine;

enum DrawWay
{
    Normal,

    /// <summary>Without gloss, in the plain colours.</summary>
    Plain,

    /// <summary>As opaque as the number "_Alpha" says.</summary>
    SeeThrough,

    /// <summary>Seen in the material's colour where walls hide it.</summary>
    ThroughWalls,

    /// <summary>Gives off light of the material's colour.</summary>
    Glowing,

    /// <summary>Not seen; it only casts its shadow.</summary>
    ShadowOnly,
}

/// <summary>A way of drawing with the name that the game calls it by: a file in Shaders/ that holds one word.</summary>
public sealed class Shader
{
    Shader(string name, DrawWay way) => (Name, Way) = (name, way);

    public string Name { get; }

    internal DrawWay Way { get; }

    /// <summary>Null for a name without a file.</summary>
    public static Shader? Find(string name) => Assets.Load<Shader>("Shaders/" + name);

    internal static Shader? Read(AssetFile file)
    {
        if (Enum.TryParse<DrawWay>(file.ReadText().Trim(), out var way))
            return new Shader(file.Path["Shaders/".Length..], way);

        TemplateReader.Report(file.FullName, 1, "no such way of drawing");
        return null;
    }
}
