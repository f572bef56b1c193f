namespace Ironveil.Client;

/// <summary>The score board. It also decides each player's place.</summary>
public class ScoreUI : Component
{
    /// <summary>Row of the first red player.</summary>
    public const int FirstRed = 8;

    public SceneObject teamBG = null!;
    public SceneObject indiBG = null!;

    /// <summary>0 to 7 blue or everybody, 8 to 15 red.</summary>
    public ScoreItem[] scoreItems = [];

    /// <summary>Where each row stands.</summary>
    public Transform[] itemPos = [];

    /// <summary>The players of the match by team.</summary>
    Dictionary<eTEAMFLAG, List<Character>> playerInfo = [];
    EGameModeType curGameMode = EGameModeType.INVALID_MODE_TYPE;

    /// <summary>Fingers go through it.</summary>
    protected override void WhenCreated() => RaycastTargetOnOff(false);

    public void Init(EGameModeType gameMode, Dictionary<eTEAMFLAG, List<Character>> Info)
    {
        curGameMode = gameMode;
        playerInfo = Info;
        if (gameMode.IsIndividual() || IsTeams(gameMode))
        {
            indiBG.SetActive(gameMode.IsIndividual());
            teamBG.SetActive(!gameMode.IsIndividual());
        }

        RefreshScoreData();
    }

    static bool IsTeams(EGameModeType mode) => mode.HasRounds() || mode.HasPoints();

    /// <summary>The best of a team first; equal ones as they joined.</summary>
    public static List<Character> Sorted(Dictionary<eTEAMFLAG, List<Character>> players, eTEAMFLAG team) =>
        players.TryGetValue(team, out var list) ? [.. list.Where(c => c != null).OrderByDescending(c => c.GetKillCount())] : [];

    public void RefreshScoreData()
    {
        foreach (var row in scoreItems)
            row.Owner.SetActive(false);

        if (IsTeams(curGameMode))
        {
            Fill(eTEAMFLAG.BLUETEAM, 0, true);
            Fill(eTEAMFLAG.REDTEAM, FirstRed, true);
        }
        else if (curGameMode.IsIndividual() && curGameMode != EGameModeType.MODETYPE_SURVIVOR)
        {
            InGameUI.instance?.miniScoreUI.SingleUI.SetKillCount(Fill(eTEAMFLAG.INDIVIDUAL, 0, false));
        }
    }

    List<Character> Fill(eTEAMFLAG team, int firstRow, bool assists)
    {
        var sorted = Sorted(playerInfo, team);
        for (var i = 0; i < sorted.Count; i++)
        {
            sorted[i].PlayData.Rank = i + 1;
            if (firstRow + i >= scoreItems.Length)
                continue;

            scoreItems[firstRow + i].SetData(firstRow + i, sorted[i], false, assists);
            scoreItems[firstRow + i].Owner.SetActive(true);
        }

        return sorted;
    }

    public void UpdateDeadUser(Character deadUser, bool isDead)
    {
        foreach (var row in scoreItems)
        {
            if (row.user == deadUser)
                row.deadObj.SetActive(isDead);
        }
    }

    public void OnClick_Close() => Owner.SetActive(false);

    /// <summary>Whether the board stops fingers.</summary>
    public void RaycastTargetOnOff(bool isOn)
    {
        foreach (var part in Owner.GetAllBelow<Graphic>(hiddenToo: true))
            part.TakesPointer = isOn;
    }

    public void Setitem(Character character)
    {
    }
}
