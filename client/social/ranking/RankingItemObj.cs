namespace Ironveil.Client;

/// <summary>A player's row in a ranking.</summary>
public sealed class RankingItemObj : Component
{
    const int LastHonoured = 3;
    const int OwnBack = 4;

    /// <summary>What marks the row: nothing, the first three places, the player's own.</summary>
    public SceneObject[] bg = [];
    public Text uiRank = null!;
    public PlayerTag player = null!;
    public Text uiClanName = null!;

    /// <summary>From left to right; a ranking with fewer figures leaves the first ones empty.</summary>
    public Text[] figures = [];

    [NotStored] public RankingData item;

    public void SetData(RankingUI window, RankingData data, RankingKind kind, bool isMine)
    {
        item = data;
        Rows.ShowOnly(bg, isMine ? OwnBack : item.ranking is > 0 and <= LastHonoured ? item.ranking : 0);
        uiRank.Owner.SetActive(isMine || item.ranking > LastHonoured);
        uiRank.Value = Figures.Whole(item.ranking);
        player.ShowWithFlag(window, item.nickName, item.rank, item.country);
        uiClanName.Value = item.clanName.Length == 0 ? "-" : PlayerText.OneLine(item.clanName);

        string[] values = kind switch
        {
            RankingKind.Points => [Figures.Grouped(item.point), Figures.Rate(item.kda)],
            RankingKind.Wins => [Figures.Grouped(item.win), Figures.Grouped(item.lose), Figures.Rate(item.winRate)],
            RankingKind.Kills => [Figures.Rate(item.kda), Figures.Grouped(item.headshot), Figures.Grouped(item.assist)],
            _ => [Figures.Whole(item.survivor_point)],
        };
        var first = figures.Length - values.Length;
        for (var i = 0; i < figures.Length; i++)
        {
            figures[i].Value = i < first ? "" : values[i - first];
            // The first figure is the one that the ranking goes by.
            figures[i].Style = i == first ? "number" : "figures";
        }
    }

    public void OnClick_Obj() => LobbyFriendsUI.ProfileInfo_Req(item.nickName);
}
