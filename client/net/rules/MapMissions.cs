namespace Ironveil.Client;

/// <summary>The mission that teams play on a map, and the named places of the map file that it needs.</summary>
public static class MapMissions
{
    /// <summary>Lists of places: two for bombs; the exit; the case and then its goal.</summary>
    public const string Bomb = "Bomb", Escape = "Escape", Plunder = "Plunder";

    /// <summary>Seconds that the bomb's timer starts with; it goes off a second after the timer shows 0.</summary>
    public const int BombFuse = 45;

    public static bool HasMissions(this EGameModeType mode) => mode is EGameModeType.MODETYPE_TEAM or EGameModeType.MODETYPE_CLAN;

    /// <param name="map">A <see cref="MAP_INDEX"/>.</param>
    public static eMISSIONMODE Of(byte map) => map switch
    {
        2 or 4 or 6 or 57 or 59 => eMISSIONMODE.BLASTING,
        5 or 9 or 60 => eMISSIONMODE.ESCAPE,
        3 or 18 => eMISSIONMODE.PLUNDER,
        _ => eMISSIONMODE.NONE,
    };

    /// <summary>Null when the map lacks one of them: its rounds are played without a mission.</summary>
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
