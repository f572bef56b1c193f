/*
 * Turns the player lists of a match into a sorted board and into places. Init stores the mode and
 * lists, then RefreshScoreData has ScoreTable sort and draw them, and the resulting order is
 * written to PlayData.Rank. Between refreshes, UpdateDeadUser changes just the death markers.
 */
namespace Ironveil.Client;

/// <summary>The scoreboard. It also computes each player's place.</summary>
public class ScoreUI : Component
{
    public ScoreTable table = null!;

    /// <summary>The players of the match by team.</summary>
    Dictionary<eTEAMFLAG, List<Character>> playerInfo = [];
    EGameModeType curGameMode = EGameModeType.INVALID_MODE_TYPE;

    /// <summary>The board must not block touches.</summary>
    protected override void WhenCreated() => RaycastTargetOnOff(false);

    protected override void WhenEnabled() => ShowKillLog(false);

    protected override void WhenDisabled() => ShowKillLog(true);

    /// <summary>The kill feed would cover the headings of the board.</summary>
    void ShowKillLog(bool isShown)
    {
        if (Owner.GetAbove<InGameUI>() is { } display)
            ((UiRect)display.killLogUI.Transform).Opacity = isShown ? 1 : 0;
    }

    public void Init(EGameModeType gameMode, Dictionary<eTEAMFLAG, List<Character>> Info)
    {
        curGameMode = gameMode;
        // This is the caller's dictionary, not a copy, so players added to it later appear at the
        // next refresh.
        playerInfo = Info;
        if (gameMode.IsIndividual() || gameMode.HasTeams())
            table.ShowHeadings(gameMode.HasTeams());

        RefreshScoreData();
    }

    public void RefreshScoreData()
    {
        // Filling only activates rows that have a player, so rows left over from a longer list
        // must be hidden first.
        table.Clear();
        if (curGameMode.HasTeams())
        {
            Fill(eTEAMFLAG.BLUETEAM);
            Fill(eTEAMFLAG.REDTEAM);
        }
        else if (curGameMode.IsIndividual() && curGameMode != EGameModeType.MODETYPE_SURVIVOR)
        {
            InGameUI.instance?.miniScoreUI.SingleUI.SetKillCount(Fill(eTEAMFLAG.INDIVIDUAL));
        }
    }

    List<Character> Fill(eTEAMFLAG team)
    {
        var sorted = table.Fill(playerInfo, team, isResult: false);
        // Places count within one team, and equal players don't share one: 9, 7 and 7 kills give
        // 1, 2 and 3.
        for (var i = 0; i < sorted.Count; i++)
            sorted[i].PlayData.Rank = i + 1;

        return sorted;
    }

    public void UpdateDeadUser(Character deadUser, bool isDead)
    {
        // Hidden rows keep their last user and may match too, but SetData sets the marker again
        // before they are shown.
        foreach (var row in table.scoreItems)
        {
            if (row.user == deadUser)
                row.deadObj.SetActive(isDead);
        }
    }

    public void OnClick_Close() => Owner.SetActive(false);

    /// <summary>Sets whether the board blocks touches.</summary>
    public void RaycastTargetOnOff(bool isOn)
    {
        // Hidden parts are included because rows are activated later without another call to this
        // method.
        foreach (var part in Owner.GetAllBelow<Graphic>(includeHidden: true))
            part.TakesPointer = isOn;
    }

    /// <summary>Does nothing, because <see cref="RefreshScoreData"/> fills all rows.</summary>
    [Unused]
    public void Setitem(Character character)
    {
    }
}
