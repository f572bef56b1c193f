namespace Ironveil.Client;

/// <summary>Own and best kills.</summary>
[Later]
public class MiniSingleScoreUI : Component
{
    public Text uiCondition = null!;
    public Text uiTime = null!;

    /// <summary>Three digits each.</summary>
    public Transform uiKillCnt = null!;
    public Transform uiTopCnt = null!;
    public MiniScoreUI Score = null!;

    public void SetKillCount(List<Character> info)
    {
    }

    public void SetTutorialCount(int cnt)
    {
    }
}
