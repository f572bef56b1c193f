namespace Ironveil.Client;

/// <summary>The text that tells players what to do in a match.</summary>
public static class GoalTexts
{
    /// <summary>The number of the text; 0 if the mode has none.</summary>
    /// <param name="map">A <see cref="MAP_INDEX"/>.</param>
    public static int Of(EGameModeType mode, byte map) => mode switch
    {
        EGameModeType.MODETYPE_SINGLE => 2360,
        _ when mode.HasMissions() => MapMissions.Of(map) switch
        {
            eMISSIONMODE.BLASTING => 2361,
            eMISSIONMODE.ESCAPE => 2362,
            eMISSIONMODE.PLUNDER => 5001,
            _ => 5002,
        },
        EGameModeType.MODETYPE_TRAINING => 2364,
        EGameModeType.MODETYPE_TEAMSLAYER => 2363,
        EGameModeType.MODETYPE_SNIPER => 3321,
        EGameModeType.MODETYPE_EVENT => 3325,
        EGameModeType.MODETYPE_SURVIVOR => 7614,
        _ => 0,
    };
}
