using System.Collections.Concurrent;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The maps that have been played on. Reading one takes a while, so it is done beside the loop.</summary>
public sealed class Arenas
{
    static readonly Arena None = new(null);

    readonly Dictionary<eSceneType, Task<Arena>> byScene = [];

    /// <summary>Several scenes may have the same map.</summary>
    readonly ConcurrentDictionary<MapFile, Lazy<Arena>> byMap = [];

    /// <param name="map">A <see cref="MAP_INDEX"/>.</param>
    public Task<Arena> Get(byte map)
    {
        var scene = MapScenes.Of(map).Scene;
        if (!byScene.TryGetValue(scene, out var arena))
            byScene[scene] = arena = Task.Run(() => Read(scene));

        return arena;
    }

    Arena Read(eSceneType scene) =>
        MapFile.OfScene(scene.ToString()) is { } file ? byMap.GetOrAdd(file, f => new Lazy<Arena>(() => new Arena(f))).Value : None;
}
