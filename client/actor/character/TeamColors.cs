namespace Ironveil.Client;

/// <summary>The colours of the teams: cloth, and marks that are visible from a distance.</summary>
public static class TeamColors
{
    static readonly (Color Cloth, Color Accent) Red = (new Color(0.541f, 0.478f, 0.4f), new Color(1, 0.29f, 0.18f));
    static readonly (Color Cloth, Color Accent) Blue = (new Color(0.4f, 0.447f, 0.486f), new Color(0.18f, 0.545f, 1));

    /// <summary>The player's colours in modes without teams.</summary>
    static readonly (Color Cloth, Color Accent) NoTeam =
        (new Color(0.4f, 0.42f, 0.31f), new Color(0.79f, 0.93f, 0.31f));

    /// <summary>
    /// The others' colours in modes without teams. Colour-blind players hardly see distant red figures, and blue ones
    /// look like sky and water.
    /// </summary>
    static readonly (Color Cloth, Color Accent) Opponent = (Blue.Cloth, new Color(0.8f, 0.15f, 1));

    /// <summary>Colours all figures and first-person hands below an object.</summary>
    /// <param name="isOpponent">Whether they belong to somebody else in a mode without teams.</param>
    public static void Apply(SceneObject parent, eTEAMFLAG team, bool isOpponent = false)
    {
        var colors = team switch
        {
            _ when isOpponent => Opponent,
            eTEAMFLAG.REDTEAM => Red,
            eTEAMFLAG.BLUETEAM => Blue,
            _ => NoTeam,
        };
        foreach (var figure in parent.GetAllBelow<Figure>(includeHidden: true))
        {
            figure.Cloth = colors.Cloth;
            figure.Accent = colors.Accent;
        }
    }
}
