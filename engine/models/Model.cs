namespace Ironveil.Engine;

/// <summary>A shape made of simple solids, from a text file. Each of its pieces belongs to one named bone.</summary>
public sealed class Model
{
    readonly AssetFile file;
    Task<ModelShape>? shape, closeShape;

    Model(AssetFile file)
    {
        this.file = file;
        Bones = ModelReader.BonesOf(file);
    }

    public string Name => file.Path;

    /// <summary>Names of the bones that its pieces hang on; an empty one means the renderer's own object.</summary>
    public IReadOnlyList<string> Bones { get; }

    /// <summary>Built on another thread when somebody wants to see it, so that the game never waits for it.</summary>
    internal Task<ModelShape> Shape => shape ??= Task.Run(() => ModelReader.Read(file));

    /// <summary>The same for a close look, outside matches.</summary>
    internal Task<ModelShape> CloseShape => closeShape ??= Task.Run(() => ModelReader.Read(file, isClose: true));

    internal static Model Read(AssetFile file) => new(file);
}
