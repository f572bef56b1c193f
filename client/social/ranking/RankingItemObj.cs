namespace Ironveil.Client;

/// <summary>A player's row in a ranking.</summary>
public sealed class RankingItemObj : Component
{
    const int LastHonoured = 3;
    const int OwnBack = 4;

    /// <summary>The backgrounds: normal, the first three places, and the player's own row.</summary>
    public SceneObject[] bg = [];

    /// <summary>The place in the ranking. The picture beside it is the player's military rank.</summary>
    public Text uiRank = null!;
    public Image rankImg = null!;
    public Image countryImg = null!;
    public Text uiCodeName = null!;
    public Text uiClanName = null!;

    /// <summary>The stats, by ranking.</summary>
    public SceneObject[] typeToggle = [];

    // Ranking by points. KD is kills per death.
    public Text uiPoint = null!;
    public Text uiKDp = null!;

    // Ranking by wins.
    public Text uiWin = null!;
    public Text uiLose = null!;
    public Text uiWinRate = null!;

    // Ranking by kills per death.
    public Text uiKDc = null!;
    public Text uiHeadShot = null!;
    public Text uiAssist = null!;

    // Ranking by survival points.
    public Text uisurvivorPoint = null!;

    /// <summary>The tab of its ranking: the number of the <see cref="RankingKind"/> minus 1.</summary>
    [NotStored] public int itemType;
    [NotStored] public RankingData item;

    public void SetData(bool isMine)
    {
        var pictures = Owner.GetAbove<RankingUI>()!;
        var placeBack = item.ranking is > 0 and <= LastHonoured ? item.ranking : 0;
        Rows.ShowOnly(bg, isMine ? OwnBack : placeBack);
        Rows.ShowOnly(typeToggle, itemType);
        uiRank.Owner.SetActive(isMine || item.ranking > LastHonoured);
        uiRank.Value = Numbers.Whole(item.ranking);
        rankImg.Sprite = pictures.GetImage(item.rank, "RankImage", size: 120);
        countryImg.Sprite = pictures.GetFlag(item.country);
        uiCodeName.Value = PlayerText.OneLine(item.nickName);
        uiClanName.Value = item.clanName.Length == 0 ? "-" : PlayerText.OneLine(item.clanName);
        switch ((RankingKind)(itemType + 1))
        {
            case RankingKind.Points:
                uiPoint.Value = Numbers.Grouped(item.point);
                uiKDp.Value = Numbers.Decimal(item.kda);
                break;
            case RankingKind.Wins:
                uiWin.Value = Numbers.Grouped(item.win);
                uiLose.Value = Numbers.Grouped(item.lose);
                uiWinRate.Value = Numbers.Decimal(item.winRate);
                break;
            case RankingKind.Kills:
                uiKDc.Value = Numbers.Decimal(item.kda);
                uiHeadShot.Value = Numbers.Grouped(item.headshot);
                uiAssist.Value = Numbers.Grouped(item.assist);
                break;
            case RankingKind.Survival:
                uisurvivorPoint.Value = Numbers.Whole(item.survivor_point);
                break;
        }
    }

    public void OnClick_Obj() => LobbyFriendsUI.ProfileInfo_Req(item.nickName);
}
