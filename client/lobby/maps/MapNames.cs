/*
 * Turns a map number into the name to show. Two maps have a fixed English name in the code; for
 * the others, Of finds a text number in the table and gets its text from TLanguageManager.
 */
namespace Ironveil.Client;

/// <summary>The names of the maps.</summary>
public static class MapNames
{
    /// <summary>
    /// A map with neither an entry here nor its own case in Of is shown as NO NAME.
    /// </summary>
    static readonly Dictionary<MAP_INDEX, int> Texts = new()
    {
        [MAP_INDEX.MAP_MISSILE] = 1834,
        [MAP_INDEX.MAP_DESERTCAMP] = 1831,
        [MAP_INDEX.MAP_SHANGHAI] = 1833,
        [MAP_INDEX.MAP_NERVEGAS] = 1832,
        [MAP_INDEX.MAP_TOY] = 3004,
        [MAP_INDEX.MAP_WAREHOUSE] = 2310,
        [MAP_INDEX.MAP_REPAIRCENTER] = 2311,
        [MAP_INDEX.MAP_CARGOSHIP] = 2321,
        [MAP_INDEX.MAP_CLASSICDESERTCAMP] = 2327,
        [MAP_INDEX.MAP_CLASSICSHANGHAI] = 3003,
        [MAP_INDEX.MAP_SURVIVAL_DESERT] = 7650,
        [MAP_INDEX.MAP_SURVIVAL_MISSILE_GAS] = 7651,
        [MAP_INDEX.MAP_SURVIVAL_SHANGHA] = 7652,
        [MAP_INDEX.MAP_SURVIVAL_ISLAND] = 7653,
    };

    /// <param name="map">A <see cref="MAP_INDEX"/>.</param>
    public static string Of(byte map) => (MAP_INDEX)map switch
    {
        MAP_INDEX.MAP_VENEZIA => "VENEZIA",
        MAP_INDEX.MAP_SNIPER_VALLEY => "SNIPER VALLEY",
        var other => Texts.TryGetValue(other, out var text) ? TLanguageManager.GetText(text) : "NO NAME",
    };
}
