namespace Ironveil.Client;

/// <summary>The team mission of each map, and the places that the map file must contain for it.</summary>
public static class MapMissions
{
    /// <summary>The name of the list with the two bomb sites.</summary>
    public const string Bomb = "Bomb";

    /// <summary>The name of the list with the exit.</summary>
    public const string Escape = "Escape";

    /// <summary>The name of the list with the position of the case and its destination.</summary>
    public const string Plunder = "Plunder";

    /// <summary>
    /// The initial value of the bomb's timer in seconds. The bomb explodes one second after the timer has reached 0.
    /// </summary>
    public const int BombFuse = 45;

    /// <param name="map">A <see cref="MAP_INDEX"/>.</param>
    public static eMISSIONMODE Of(byte map)
    {
        // This client has no scenes for these two.
        const MAP_INDEX plunderOnly = (MAP_INDEX)3, bombOnly = (MAP_INDEX)6;
        return (MAP_INDEX)map switch
        {
            MAP_INDEX.MAP_MISSILE or MAP_INDEX.MAP_DESERTCAMP or MAP_INDEX.MAP_REPAIRCENTER
                or MAP_INDEX.MAP_CLASSICDESERTCAMP or bombOnly => eMISSIONMODE.BLASTING,
            MAP_INDEX.MAP_SHANGHAI or MAP_INDEX.MAP_VENEZIA or MAP_INDEX.MAP_CLASSICSHANGHAI => eMISSIONMODE.ESCAPE,
            MAP_INDEX.MAP_NERVEGAS or plunderOnly => eMISSIONMODE.PLUNDER,
            _ => eMISSIONMODE.NONE,
        };
    }

    /// <summary>Null if the map doesn't have them. Its rounds are then played without a mission.</summary>
    public static IReadOnlyList<MapPoint>? PlacesOf(eMISSIONMODE mission, MapFile? map)
    {
        var (list, count) = mission switch
        {
            eMISSIONMODE.BLASTING => (Bomb, 2),
            eMISSIONMODE.ESCAPE => (Escape, 1),
            eMISSIONMODE.PLUNDER => (Plunder, 2),
            _ => ("", 0),
        };
        return map?.Points.GetValueOrDefault(list) is { } places && places.Count >= count ? places[..count] : null;
    }
}
