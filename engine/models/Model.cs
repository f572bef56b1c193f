namespace Ironveil.Engine;

/// <summary>A shape made of simple solids, read from a text file. Each piece belongs to one named bone.</summary>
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

    /// <summary>The names of the bones that its pieces belong to. An empty name is the renderer's own object.</summary>
    public IReadOnlyList<string> Bones { get; }

    /// <summary>Built on another thread when it is first needed, so that the game never waits for it.</summary>
    internal Task<ModelShape> Shape => shape ??= Task.Run(() => ModelReader.Read(file));

    /// <summary>A version with more detail for a close look, used outside matches.</summary>
    internal Task<ModelShape> CloseShape => closeShape ??= Task.Run(() => ModelReader.Read(file, isClose: true));

    internal static Model Read(AssetFile file) => new(file);
}
