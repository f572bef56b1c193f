namespace Ironveil.Client;

/// <summary>The rows and headings shared by the scoreboard and the result screen.</summary>
public class ScoreTable : Component
{
    /// <summary>The first row of the right half. In a mode with teams, it is that of the best red player.</summary>
    const int FirstRightRow = 8;

    public SceneObject teamBG = null!;
    public SceneObject indiBG = null!;

    /// <summary>The headings of the right half, which is empty in a small match without teams.</summary>
    public SceneObject rightHeadings = null!;

    /// <summary>0 to 7 for blue and 8 to 15 for red. Without teams, all 16 are one list.</summary>
    public ScoreItem[] scoreItems = [];

    /// <summary>The positions of the rows.</summary>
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

    /// <summary>
    /// Shows the players of a team, the best first, and returns them in that order. Equal players are in the order in
    /// which they joined.
    /// </summary>
    public List<Character> Fill(Dictionary<eTEAMFLAG, List<Character>> players, eTEAMFLAG team, bool isResult)
    {
        List<Character> sorted = [.. (players.GetValueOrDefault(team) ?? [])
            .Where(c => c != null)
            .OrderByDescending(c => c.GetKillCount())];
        var first = team == eTEAMFLAG.REDTEAM ? FirstRightRow : 0;
        for (var row = first; row < Math.Min(first + sorted.Count, scoreItems.Length); row++)
        {
            scoreItems[row].SetData(row, sorted[row - first], isResult, existAssist: team != eTEAMFLAG.INDIVIDUAL);
            scoreItems[row].Owner.SetActive(true);
        }

        rightHeadings.SetActive(team != eTEAMFLAG.INDIVIDUAL || sorted.Count > FirstRightRow);
        return sorted;
    }
}
