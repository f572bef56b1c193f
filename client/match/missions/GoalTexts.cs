namespace Ironveil.Client;

/// <summary>The text that tells players what to do in a match.</summary>
public static class GoalTexts
{
    /// <summary>The number of the text; 0 if the mode has none.</summary>
    /// <param name="map">A <see cref="MAP_INDEX"/>.</param>
    public static int Of(EGameModeType mode, byte map)
    {
        if (!mode.HasMissions())
            return mode.Info().Goal;

        return MapMissions.Of(map) switch
        {
            eMISSIONMODE.BLASTING => 2361,
            eMISSIONMODE.ESCAPE => 2362,
            eMISSIONMODE.PLUNDER => 5001,
            _ => 5002,
        };
    }
}
