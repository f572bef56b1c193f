namespace Ironveil.Engine;

/// <summary>A shape made of simple solids, from a text file. Each of its pieces belongs to one named bone.</summary>
public sealed class Model
{
    internal Model(string name, string[] bones)
    {
        Name = name;
        Bones = bones;
    }

    public string Name { get; }

    /// <summary>Names of the bones that its pieces hang on; empty for a shape that is one stiff thing.</summary>
    public IReadOnlyList<string> Bones { get; }
}
