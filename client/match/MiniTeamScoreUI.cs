namespace Ironveil.Client;

/// <summary>Rounds or points of both teams.</summary>
[Later]
public class MiniTeamScoreUI : Component
{
    public Text uiCondition = null!;
    public Text uiTime = null!;

    /// <summary>Three digits each.</summary>
    public Transform blueWinCount = null!;
    public Transform redWinCount = null!;
    public MiniScoreUI Score = null!;

    public void ScoreUp(Dictionary<eTEAMFLAG, int> winInfo)
    {
    }
}
