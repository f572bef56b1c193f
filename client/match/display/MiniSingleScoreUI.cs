namespace Ironveil.Client;

/// <summary>The player's kills and the highest number of kills, in modes without teams.</summary>
public class MiniSingleScoreUI : MiniBoard
{
    /// <summary>The three digits of the player's kills.</summary>
    public Transform uiKillCnt = null!;

    /// <summary>The three digits of the highest number of kills.</summary>
    public Transform uiTopCnt = null!;

    /// <param name="info">The players, the best one first.</param>
    public void SetKillCount(List<Character> info)
    {
        if (info.Count > 0)
            Show(info.Find(c => c == Character.MyPlayer)?.GetKillCount() ?? 0, info[0].GetKillCount());
    }

    /// <summary>The number of targets hit in the practice or the tutorial.</summary>
    public void SetTutorialCount(int cnt) => Score.SetScoreImg(cnt, uiKillCnt, isWhite: true);

    protected override void Show(int ownKills, int topKills)
    {
        Score.SetScoreImg(ownKills, uiKillCnt, isWhite: true);
        Score.SetScoreImg(topKills, uiTopCnt, isWhite: false);
    }
}
