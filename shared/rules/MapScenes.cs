/*
 * Looks up a map's byte value in one fixed table and returns the scene and the statistics name as
 * a pair, so both come from the same entry. A value without an entry is no error: it yields the
 * desert pair, and the result doesn't show that the fallback was used.
 */
namespace Ironveil.Client;

/// <summary>The scene of each map, and its name in the statistics.</summary>
public static class MapScenes
{
    /// <summary>
    /// MAP_DESERTCAMP has no entry, so it gets ffa_Desert and "desert" from the fallback in Of, as
    /// would a new map left out here. A repeated key would silently replace the earlier entry,
    /// because indexer initializers don't throw on duplicates.
    /// </summary>
    static readonly Dictionary<MAP_INDEX, (eSceneType Scene, string Name)> Maps = new()
    {
        [MAP_INDEX.MAP_MISSILE] = (eSceneType.Missle, "missile"),
        [MAP_INDEX.MAP_SHANGHAI] = (eSceneType.ffa_shanghai, "shanghai"),
        [MAP_INDEX.MAP_VENEZIA] = (eSceneType.venezia, "Venezia"),
        [MAP_INDEX.MAP_NERVEGAS] = (eSceneType.Nervegas, "nervegas"),
        [MAP_INDEX.MAP_TOY] = (eSceneType.toytower, "ToyTower"),
        [MAP_INDEX.MAP_WAREHOUSE] = (eSceneType.ffa_warehouse, "warehouse"),
        [MAP_INDEX.MAP_REPAIRCENTER] = (eSceneType.ffa_RepairCenter, "repaircenter"),
        [MAP_INDEX.MAP_CARGOSHIP] = (eSceneType.ffa_cargoship, "cargoship"),
        [MAP_INDEX.MAP_CLASSICDESERTCAMP] = (eSceneType.Desertcamp, "ClassicDesertcamp"),
        [MAP_INDEX.MAP_CLASSICSHANGHAI] = (eSceneType.Shanghai, "ClassicShanghai"),
        [MAP_INDEX.MAP_SNIPER_VALLEY] = (eSceneType.Snipe_ValleySniper, "SniperValley"),
        [MAP_INDEX.MAP_SURVIVAL_DESERT] = (eSceneType.survivor_desert, "survivor_desert"),
        [MAP_INDEX.MAP_SURVIVAL_MISSILE_GAS] = (eSceneType.survivor_missile_gas, "survivor_missile_gas"),
        [MAP_INDEX.MAP_SURVIVAL_SHANGHA] = (eSceneType.survivor_shanghai, "survivor_shanghai"),
        [MAP_INDEX.MAP_SURVIVAL_ISLAND] = (eSceneType.survivor_island, "survivor_island"),
    };

    /// <param name="map">A <see cref="MAP_INDEX"/>. Unknown values use the desert.</param>
    public static (eSceneType Scene, string Name) Of(byte map) =>
        Maps.GetValueOrDefault((MAP_INDEX)map, (eSceneType.ffa_Desert, "desert"));
}
