/*
 * Draws the blue and red scores as digit images through Score, while the base class sets the goal
 * text and runs the clock.
 */
namespace Ironveil.Client;

/// <summary>The rounds or points of both teams.</summary>
public class MiniTeamScoreUI : MiniBoard
{
    /// <summary>Three digits each.</summary>
    public Transform blueWinCount = null!;
    public Transform redWinCount = null!;

    /// <summary>
    /// A team without an entry counts as 0.
    /// </summary>
    public void ScoreUp(Dictionary<eTEAMFLAG, int> winInfo) =>
        Show(winInfo.GetValueOrDefault(eTEAMFLAG.BLUETEAM), winInfo.GetValueOrDefault(eTEAMFLAG.REDTEAM));

    protected override void Show(int blue, int red)
    {
        Score.SetScoreImg(blue, blueWinCount, isWhite: true);
        Score.SetScoreImg(red, redWinCount, isWhite: true);
    }
}
