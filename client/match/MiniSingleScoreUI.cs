namespace Ironveil.Client;

/// <summary>Own and best kills, where everybody plays alone.</summary>
public class MiniSingleScoreUI : Component
{
    public Text uiCondition = null!;
    public Text uiTime = null!;

    /// <summary>Three digits each.</summary>
    public Transform uiKillCnt = null!;
    public Transform uiTopCnt = null!;
    public MiniScoreUI Score = null!;

    /// <param name="condition">What wins.</param>
    public void Init(string condition)
    {
        uiCondition.Value = condition;
        uiTime.Value = "00:00";
        Show(0, 0);
    }

    protected override void EveryFrame() => Score.Tick(uiTime);

    /// <param name="info">The players, the best one first.</param>
    public void SetKillCount(List<Character> info)
    {
        if (info.Count > 0)
            Show(info.Find(c => c == Character.MyPlayer)?.GetKillCount() ?? 0, info[0].GetKillCount());
    }

    /// <summary>Targets that the player has hit in the practice or the tutorial.</summary>
    public void SetTutorialCount(int cnt) => Score.SetScoreImg(cnt, uiKillCnt, true);

    void Show(int own, int top)
    {
        Score.SetScoreImg(own, uiKillCnt, true);
        Score.SetScoreImg(top, uiTopCnt, false);
    }
}
