/*
 * Assigns the players of the match to rows, and assigns them again when somebody joins or leaves.
 * InitHpUIBar comes first, because its mode decides the backgrounds and the row layout.
 * Afterwards, EveryFrame rebuilds the player list and compares it with the nicknames stored at the
 * last refresh. Each row then updates its own hit points.
 */
namespace Ironveil.Client;

/// <summary>The hit points of all players, for a spectator.</summary>
public class ObserverHpUI : Component
{
    /// <summary>With teams, even rows are for blue and odd ones for red.</summary>
    public ObserverHpUI_Item[] items = [];
    public SceneObject Teamback = null!;
    public SceneObject Individualback = null!;

    [NotStored] public EGameModeType currentGamemode;

    /// <summary>The nicknames of the players in the rows.</summary>
    readonly List<string> restoreCharacter = [];
    List<Character> currentCharacter = [];

    bool HasTeams => currentGamemode.HasTeams();

    bool IsFreeForAll => currentGamemode.IsIndividual() && currentGamemode != EGameModeType.MODETYPE_SURVIVOR;

    public void InitHpUIBar(EGameModeType gameMode)
    {
        currentGamemode = gameMode;
        currentCharacter = CreatecurrentCharacter(PoolingManager.Character.GetList<Character>());
        // In survival, both backgrounds keep their current state.
        if (HasTeams || IsFreeForAll)
        {
            Teamback.SetActive(HasTeams);
            Individualback.SetActive(IsFreeForAll);
        }

        refreshCharacter();
    }

    /// <summary>The players without spectators, by slot in the room.</summary>
    public static List<Character> CreatecurrentCharacter(List<Character> L) =>
        [.. L.Where(c => !c.isObserver).OrderBy(c => c.pos)];

    protected override void EveryFrame()
    {
        currentCharacter = CreatecurrentCharacter(PoolingManager.Character.GetList<Character>());
        if (changePeople())
            refreshCharacter();
    }

    /// <summary>Whether a player has joined or left.</summary>
    public bool changePeople() =>
        currentCharacter.Count != restoreCharacter.Count || !currentCharacter.TrueForAll(checkNickName);

    /// <summary>Whether the rows contain the player.</summary>
    bool checkNickName(Character player) => restoreCharacter.Contains(player.Nickname);

    /// <summary>
    /// Stores the nicknames even in survival, where all rows stay hidden. Otherwise changePeople
    /// would report a change in every frame.
    /// </summary>
    public void refreshCharacter()
    {
        foreach (var row in items)
            row.Owner.SetActive(false);

        restoreCharacter.Clear();
        restoreCharacter.AddRange(currentCharacter.Select(c => c.Nickname));
        if (IsFreeForAll)
            Fill(currentCharacter, firstRow: 0, step: 1, ObserverHpUI_Item.NoTeam);

        if (!HasTeams)
            return;

        var blue = currentCharacter.FindAll(c => c.GetTeamFlag() == eTEAMFLAG.BLUETEAM);
        var red = currentCharacter.FindAll(c => c.GetTeamFlag() == eTEAMFLAG.REDTEAM);
        // Blue gets rows 0, 2, 4 and red gets 1, 3, 5, so each team keeps its side even if the
        // other has fewer players.
        Fill(blue, firstRow: 0, step: 2, ObserverHpUI_Item.BlueTeam);
        Fill(red, firstRow: 1, step: 2, ObserverHpUI_Item.RedTeam);
    }

    void Fill(List<Character> players, int firstRow, int step, int team)
    {
        var row = firstRow;
        foreach (var player in players)
        {
            // Players without a row are left out: with 10 rows, a sixth blue player would need row
            // 10.
            if (row >= items.Length)
                return;

            items[row].InitItem(player, team);
            items[row].Owner.SetActive(true);
            row += step;
        }
    }
}
