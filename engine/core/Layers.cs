namespace Ironveil.Engine;

/// <summary>
/// The names of the 32 layers, from the content file layers.txt. A mask has one bit per layer number.
/// </summary>
public static class Layers
{
    static readonly string?[] Names = Read();

    /// <summary>The number of a layer, or -1 if the name is unknown.</summary>
    public static int NumberOf(string name) => Array.IndexOf(Names, name);

    public static string? NameOf(int number) => Names[number];

    /// <summary>A mask of the named layers. Unknown names are ignored.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
        {
            if (NumberOf(name) is var number and >= 0)
                mask |= 1 << number;
        }

        return mask;
    }

    static string?[] Read()
    {
        var names = new string?[32];
        names[0] = "Default";
        foreach (var line in Assets.Load<TextAsset>("layers")?.Text.Split('\n') ?? [])
        {
            if (line.Split(' ', 2, StringSplitOptions.TrimEntries) is [var number, var name])
                names[int.Parse(number)] = name;
        }

        return names;
    }
}
