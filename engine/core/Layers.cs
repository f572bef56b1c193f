namespace Ironveil.Engine;

/// <summary>Names of the 32 layers. The game registers its own; masks are bits by number.</summary>
public static class Layers
{
    static readonly string?[] Names = new string?[32];

    static Layers() => Names[0] = "Default";

    public static void Register(int number, string name) => Names[number] = name;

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
}
