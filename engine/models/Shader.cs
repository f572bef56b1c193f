namespace Ironveil.Engine;

enum RenderMode
{
    Normal,

    /// <summary>Without gloss.</summary>
    Plain,

    /// <summary>Without gloss and in grey, except for the accent colour.</summary>
    Grey,

    /// <summary>Transparent; the number "_Alpha" is the opacity.</summary>
    SeeThrough,

    /// <summary>Also visible behind walls, in the colour of the material.</summary>
    ThroughWalls,

    /// <summary>Emits light in the colour of the material.</summary>
    Glowing,

    /// <summary>Invisible, but casts a shadow.</summary>
    ShadowOnly,
}

/// <summary>The drawing mode behind a shader name: a file in Shaders/ that contains one word.</summary>
public sealed class Shader
{
    Shader(string name, RenderMode mode) => (Name, Mode) = (name, mode);

    public string Name { get; }

    internal RenderMode Mode { get; }

    /// <summary>Returns null if there is no file of that name.</summary>
    public static Shader? Find(string name) => Assets.Load<Shader>("Shaders/" + name);

    internal static Shader? Read(AssetFile file)
    {
        if (Enum.TryParse<RenderMode>(file.ReadText().Trim(), out var mode))
            return new Shader(file.Path["Shaders/".Length..], mode);

        TemplateReader.Report(file.FullName, 1, "unknown drawing mode");
        return null;
    }
}
