/*
 * Shows both teams' scores and the clock, and leaves the drawing to the MiniScoreUI in Score. Init
 * resets the texts and both scores, ScoreUp redraws the scores, and each frame hands the time
 * label to Score.Tick.
 */
namespace Ironveil.Client;

/// <summary>Rounds or points of both teams.</summary>
public class MiniTeamScoreUI : Component
{
    public Text uiCondition = null!;
    public Text uiTime = null!;

    /// <summary>Three digits each.</summary>
    public Transform blueWinCount = null!;
    public Transform redWinCount = null!;
    public MiniScoreUI Score = null!;

    /// <param name="condition">What wins.</param>
    public void Init(string condition)
    {
        uiCondition.Value = condition;
        uiTime.Value = "00:00";
        Show(0, 0);
    }

    protected override void EveryFrame() => Score.Tick(uiTime);

    /// <summary>
    /// A team without an entry counts as 0, so a dictionary with only blue at 3 shows 3 and 0.
    /// </summary>
    public void ScoreUp(Dictionary<eTEAMFLAG, int> winInfo) =>
        Show(winInfo.GetValueOrDefault(eTEAMFLAG.BLUETEAM), winInfo.GetValueOrDefault(eTEAMFLAG.REDTEAM));

    void Show(int blue, int red)
    {
        Score.SetScoreImg(blue, blueWinCount, true);
        Score.SetScoreImg(red, redWinCount, true);
    }
}
