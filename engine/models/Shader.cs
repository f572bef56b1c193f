namespace Ironveil.Engine;

enum DrawWay
{
    Normal,

    /// <summary>In plain colours without gloss.</summary>
    Plain,

    /// <summary>Transparent; the number "_Alpha" is the opacity.</summary>
    SeeThrough,

    /// <summary>Also visible behind walls, in the colour of the material.</summary>
    ThroughWalls,

    /// <summary>Emits light in the colour of the material.</summary>
    Glowing,

    /// <summary>Invisible, but casts a shadow.</summary>
    ShadowOnly,
}

/// <summary>A way of drawing under the name used by the game: a file in Shaders/ that contains one word.</summary>
public sealed class Shader
{
    Shader(string name, DrawWay way) => (Name, Way) = (name, way);

    public string Name { get; }

    internal DrawWay Way { get; }

    /// <summary>Returns null if there is no file of that name.</summary>
    public static Shader? Find(string name) => Assets.Load<Shader>("Shaders/" + name);

    internal static Shader? Read(AssetFile file)
    {
        if (Enum.TryParse<DrawWay>(file.ReadText().Trim(), out var way))
            return new Shader(file.Path["Shaders/".Length..], way);

        TemplateReader.Report(file.FullName, 1, "no such way of drawing");
        return null;
    }
}
