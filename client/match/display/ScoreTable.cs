namespace Ironveil.Client;

/// <summary>The rows and headings that the score board and the result screen share.</summary>
public class ScoreTable : Component
{
    /// <summary>Row of the first red player.</summary>
    const int FirstRed = 8;

    public SceneObject teamBG = null!;
    public SceneObject indiBG = null!;

    /// <summary>Headings of the right half, which is empty in a small match without teams.</summary>
    public SceneObject rightHeadings = null!;

    /// <summary>0 to 7 blue or everybody, 8 to 15 red.</summary>
    public ScoreItem[] scoreItems = [];

    /// <summary>Where each row stands.</summary>
    public Transform[] itemPos = [];

    public void ShowHeadings(bool hasTeams)
    {
        teamBG.SetActive(hasTeams);
        indiBG.SetActive(!hasTeams);
    }

    public void Clear()
    {
        foreach (var row in scoreItems)
            row.Owner.SetActive(false);
    }

    /// <summary>Shows a team with its best first, equal ones as they joined; gives them in that order.</summary>
    public List<Character> Fill(Dictionary<eTEAMFLAG, List<Character>> players, eTEAMFLAG team, bool isResult)
    {
        List<Character> sorted = [.. (players.GetValueOrDefault(team) ?? []).Where(c => c != null).OrderByDescending(c => c.GetKillCount())];
        var first = team == eTEAMFLAG.REDTEAM ? FirstRed : 0;
        for (var row = first; row < Math.Min(first + sorted.Count, scoreItems.Length); row++)
        {
            scoreItems[row].SetData(row, sorted[row - first], isResult, team != eTEAMFLAG.INDIVIDUAL);
            scoreItems[row].Owner.SetActive(true);
        }

        rightHeadings.SetActive(team != eTEAMFLAG.INDIVIDUAL || sorted.Count > FirstRed);
        return sorted;
    }
}
