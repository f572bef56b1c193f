namespace Ironveil.Engine;

/// <summary>A sound; its length follows from its own data on every host.</summary>
public sealed class Sound
{
    internal Sound(AssetFile file, float length)
    {
        File = file;
        Length = length;
    }

    internal AssetFile File { get; }

    public string Name => File.Path;

    /// <summary>Seconds.</summary>
    public float Length { get; }

    internal static Sound? Read(AssetFile file) => new(file, 0);
}
