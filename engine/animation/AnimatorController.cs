namespace Ironveil.Engine;

/// <summary>What an animator can do: its layers with their states, and the clips that these play. Read from a file.</summary>
public sealed class AnimatorController
{
    internal AnimatorController(string name) => Name = name;

    public string Name { get; }

    public static AnimatorController? Read(AssetFile file) => new(Path.GetFileName(file.Path));
}
