using System.Collections.Concurrent;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The maps that were already played on. Loading one takes a while, so it happens on other threads.</summary>
public sealed class Arenas
{
    /// <summary>
    /// Loading uses most of the CPU cores but not all, because the connections share the same thread pool.
    /// </summary>
    internal static readonly TaskScheduler LoadingScheduler = new ConcurrentExclusiveSchedulerPair(
        TaskScheduler.Default, Math.Max(1, Environment.ProcessorCount * 2 / 3)).ConcurrentScheduler;

    static readonly Arena NoMap = new(null);

    readonly Dictionary<(eSceneType, bool HasTargets), Task<Arena>> byScene = [];

    /// <summary>Several scenes can use the same map.</summary>
    readonly ConcurrentDictionary<(MapFile, bool HasTargets), Lazy<Arena>> byMap = [];

    /// <param name="map">A <see cref="MAP_INDEX"/>.</param>
    public Task<Arena> Get(byte map, EGameModeType mode = EGameModeType.MODETYPE_SINGLE)
    {
        var scene = MapScenes.Of(map).Scene;
        var hasTargets = mode.HasMissions() && MapMissions.Of(map) == eMISSIONMODE.BLASTING;
        if (byScene.TryGetValue((scene, hasTargets), out var known))
            return known;

        var loading = Task.Factory.StartNew(() => Read(scene, hasTargets), CancellationToken.None,
            TaskCreationOptions.None, LoadingScheduler);
        byScene[(scene, hasTargets)] = loading;
        return loading;
    }

    Arena Read(eSceneType scene, bool hasTargets) =>
        MapFile.OfScene(scene.ToString()) is { } file
            ? byMap.GetOrAdd((file, hasTargets), _ => new Lazy<Arena>(() => new Arena(file, hasTargets))).Value
            : NoMap;
}
