namespace Ironveil.Engine;

/// <summary>Names of the 32 layers, from the file layers.txt of the content; masks are bits by number.</summary>
public static class Layers
{
    static readonly string?[] Names = Read();

    /// <summary>-1 for an unknown name.</summary>
    public static int Named(string name) => Array.IndexOf(Names, name);

    public static string? NameOf(int number) => Names[number];

    /// <summary>A mask of the named layers; unknown names add nothing.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
        {
            if (Named(name) is var number and >= 0)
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
