namespace Ironveil.Client;

/// <summary>Announces a new rank.</summary>
public class Popup_RankUPUI : UIBase
{
    /// <summary>
    /// Text numbers of the ranks. Each of the first ranks has its own name; the others share a name in groups of five
    /// and add a Roman numeral.
    /// </summary>
    const int FirstName = 51, FirstShared = 56, LastShared = 69, FirstNumeral = 2300;

    const int Grades = 5;
    const int WellDoneText = 5051, RewardsText = 5052;

    /// <summary>The insignia of the old rank.</summary>
    public Image bRankImage = null!;

    /// <summary>The insignia of the new rank.</summary>
    public Image aRankImage = null!;

    /// <summary>The name of the old rank.</summary>
    public Text beforeText = null!;

    /// <summary>The name of the new rank.</summary>
    public Text afterText = null!;
    public Text rankText = null!;

    /// <summary>Says that the battle pass has new rewards, if it has.</summary>
    public Text hint = null!;

    static UIManager Screens => UIManager.instance;

    public static string NameOf(int rank)
    {
        if (rank < Grades)
            return GetLanguageText(FirstName + Math.Max(rank, 0));

        var name = Math.Min(FirstShared + (rank - Grades) / Grades, LastShared);
        var numeral = FirstNumeral + rank % Grades;
        return $"{GetLanguageText(name)} {GetLanguageText(numeral)}";
    }

    public void Init(int before_rank, int after_rank)
    {
        if (Screens.GetUI<Lobby_EnterRoomUI>(true) is { } room)
            room.gameResultInfo.rankUp = false;

        bRankImage.Sprite = GetImage(before_rank, "RankImage", size: 120);
        aRankImage.Sprite = GetImage(after_rank, "RankImage", size: 120);
        beforeText.Value = NameOf(before_rank);
        afterText.Value = rankText.Value = NameOf(after_rank);
        var hasRewards = BattlePassItemInfo.AreUnlockedBetween(before_rank, after_rank);
        hint.Value = GetLanguageText(hasRewards ? RewardsText : WellDoneText);
    }

    /// <summary>Keys won in the same match are announced after this popup.</summary>
    public void OnClick_OK()
    {
        if (Screens.GetOpen<Lobby_EnterRoomUI>() is { gameResultInfo: { acquisition: true, keyValue: var keys } })
            Screens.Open<Popup_SupplyKeyAcquisition>()?.Init(keys);

        Screens.GetUI<Lobby_MainUI>(false)?.ExpUI.Init();
        OnClose();
    }

    public override void OnBackKey() => OnClick_OK();
}
