namespace Ironveil.Engine;

/// <summary>
/// How the surfaces of a model are drawn: a way of drawing by its name, and values for it. Renderers that were given
/// the same material share it; <see cref="Copy"/> makes one that can be changed alone.
/// </summary>
public sealed class Material
{
    readonly Dictionary<string, float> numbers = [];

    public Material(string name) => Name = name;

    public string Name { get; }

    /// <summary>The way of drawing; an unknown one draws as "Standard".</summary>
    public string Shader { get; set; } = "Standard";

    /// <summary>Multiplies the model's own colours.</summary>
    public Color Color { get; set; } = Color.White;

    public Sprite? Texture { get; set; }

    /// <summary>Place in the order of drawing; higher ones come later.</summary>
    public int Queue { get; set; } = 2000;

    public float GetNumber(string name, float otherwise = 0) => numbers.GetValueOrDefault(name, otherwise);

    public void SetNumber(string name, float value) => numbers[name] = value;

    public Material Copy()
    {
        var copy = new Material(Name) { Shader = Shader, Color = Color, Texture = Texture, Queue = Queue };
        foreach (var (name, value) in numbers)
            copy.numbers[name] = value;

        return copy;
    }
}
