namespace Ironveil.Client;

/// <summary>Everybody's hit points, for a spectator.</summary>
public class ObserverHpUI : Component
{
    /// <summary>Where there are teams, the even ones are blue's and the odd ones red's.</summary>
    public ObserverHpUI_Item[] items = [];
    public SceneObject Teamback = null!;
    public SceneObject Individualback = null!;

    [NotStored] public EGameModeType currentGamemode;

    /// <summary>Nicknames of those whom the rows were filled for.</summary>
    readonly List<string> restoreCharacter = [];
    List<Character> currentCharacter = [];

    bool HasTeams => currentGamemode.HasTeams();

    bool IsAlone => currentGamemode.IsIndividual() && currentGamemode != EGameModeType.MODETYPE_SURVIVOR;

    public void InitHpUIBar(EGameModeType gameMode)
    {
        currentGamemode = gameMode;
        currentCharacter = CreatecurrentCharacter(PoolingManager.Character.GetList<Character>());
        if (HasTeams || IsAlone)
        {
            Teamback.SetActive(HasTeams);
            Individualback.SetActive(IsAlone);
        }

        refreshCharacter();
    }

    /// <summary>Who plays, by slot in the room.</summary>
    public static List<Character> CreatecurrentCharacter(List<Character> L) => [.. L.Where(c => !c.isObserver).OrderBy(c => c.pos)];

    protected override void EveryFrame()
    {
        currentCharacter = CreatecurrentCharacter(PoolingManager.Character.GetList<Character>());
        if (changePeople())
            refreshCharacter();
    }

    /// <summary>Somebody has come or gone.</summary>
    public bool changePeople() => currentCharacter.Count != restoreCharacter.Count || !currentCharacter.TrueForAll(checkNickName);

    /// <summary>The rows were filled for him too.</summary>
    bool checkNickName(Character player) => restoreCharacter.Contains(player.Nickname);

    public void refreshCharacter()
    {
        foreach (var row in items)
            row.Owner.SetActive(false);

        restoreCharacter.Clear();
        restoreCharacter.AddRange(currentCharacter.Select(c => c.Nickname));
        if (IsAlone)
            Fill(currentCharacter, firstRow: 0, step: 1, team: 0);

        if (!HasTeams)
            return;

        Fill(currentCharacter.FindAll(c => c.GetTeamFlag() == eTEAMFLAG.BLUETEAM), firstRow: 0, step: 2, team: 1);
        Fill(currentCharacter.FindAll(c => c.GetTeamFlag() == eTEAMFLAG.REDTEAM), firstRow: 1, step: 2, team: 2);
    }

    void Fill(List<Character> players, int firstRow, int step, int team)
    {
        for (var (i, row) = (0, firstRow); i < players.Count && row < items.Length; i++, row += step)
        {
            items[row].InitItem(players[i], team);
            items[row].Owner.SetActive(true);
        }
    }
}
