namespace Ironveil.Engine;

/// <summary>
/// How the surfaces of a model are drawn: a shader name and its values. Renderers with the same material share it;
/// <see cref="Copy"/> creates one that can be changed separately.
/// </summary>
public sealed class Material
{
    /// <summary>Draws models in their own colours.</summary>
    public static readonly Material Default = new("Default");

    readonly Dictionary<string, float> numbers = [];
    readonly Dictionary<string, Color> surfaceColors = [];
    string shader = "Standard";
    Color color = Color.White;
    Sprite? texture;
    RenderMode? mode;

    public Material(string name) => Name = name;

    public string Name { get; }

    /// <summary>The name of a <see cref="Shader"/>. Unknown names are drawn as "Standard".</summary>
    public string Shader
    {
        get => shader;
        set
        {
            if (shader == value)
                return;

            shader = value;
            mode = null;
            Version++;
        }
    }

    /// <summary>
    /// Multiplies the model's own colours. If the shader makes the model glow, this is also the colour of the glow. If
    /// it shows the model behind walls, this is only the colour of the shape there.
    /// </summary>
    public Color Color
    {
        get => color;
        set
        {
            if (color == value)
                return;

            color = value;
            Version++;
        }
    }

    /// <summary>The pattern of its shape behind walls.</summary>
    public Sprite? Texture
    {
        get => texture;
        set
        {
            if (texture == value)
                return;

            texture = value;
            Version++;
        }
    }

    /// <summary>Has no effect: nothing reads this number when models are drawn.</summary>
    public int Queue { get; set; } = 2000;

    /// <summary>
    /// The part of <see cref="Color"/> that multiplies the model's own colours; white if they don't change.
    /// </summary>
    internal Color Tint => Mode == RenderMode.ThroughWalls ? Color.White : color;

    internal RenderMode Mode => mode ??= Engine.Shader.Find(shader)?.Mode ?? RenderMode.Normal;

    /// <summary>Increases with every visible change.</summary>
    internal int Version { get; private set; }

    /// <summary>Replaces the model's own colours for the named surfaces.</summary>
    internal IReadOnlyDictionary<string, Color> SurfaceColors => surfaceColors;

    public float GetNumber(string name, float otherwise = 0) => numbers.GetValueOrDefault(name, otherwise);

    public void SetNumber(string name, float value)
    {
        if (numbers.TryGetValue(name, out var old) && old == value)
            return;

        numbers[name] = value;
        Version++;
    }

    /// <summary>Changes the colour of a named surface of the model.</summary>
    public void SetSurfaceColor(string surface, Color value)
    {
        surfaceColors[surface] = value;
        Version++;
    }

    public Material Copy()
    {
        var copy = new Material(Name) { Shader = Shader, Color = Color, Texture = Texture, Queue = Queue };
        foreach (var (name, value) in numbers)
            copy.numbers[name] = value;

        foreach (var (surface, value) in surfaceColors)
            copy.surfaceColors[surface] = value;

        return copy;
    }

    /// <summary>
    /// Reads the lines of a material file: shader NAME, color RRGGBB, queue N, number NAME VALUE, paint SURFACE
    /// RRGGBB.
    /// </summary>
    internal static Material Read(AssetFile file)
    {
        var material = new Material(Path.GetFileName(file.Path));
        foreach (var line in TextLine.Read(file))
        {
            try
            {
                switch (line.Word)
                {
                    case "shader":
                        material.Shader = line.Rest(1);
                        break;
                    case "color":
                        material.Color = line.Color(1);
                        break;
                    case "queue":
                        material.Queue = (int)line.Number(1);
                        break;
                    case "number":
                        material.SetNumber(line.Text(1), line.Number(2));
                        break;
                    case "paint":
                        material.SetSurfaceColor(line.Text(1), line.Color(2));
                        break;
                    default:
                        throw new FormatException("unknown command");
                }
            }
            catch (FormatException e)
            {
                TemplateReader.Report(file.FullName, line.LineNumber, $"{line.Word}: {e.Message}");
            }
        }

        return material;
    }
}
