using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>The best players by points, wins, kills and survival, and above them the player's own place.</summary>
public sealed class RankingUI : UIBase
{
    public Button[] Tabs = [];

    /// <summary>The heads of the columns, by tab.</summary>
    public SceneObject[] Modules = [];
    public ScrollView scrollView = null!;
    public Transform scrollViewTr = null!;
    public Transform myRankingTr = null!;

    /// <summary>Template of a row.</summary>
    public RankingItemObj scrollItemObj = null!;

    [NotStored] public int curTabIdx;
    [NotStored] public List<RankingData> rankingList = [];
    [NotStored] public RankingData myRanking = new();

    public RankingKind Kind => (RankingKind)(curTabIdx + 1);

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        OnClick_Tab(0);
    }

    public void OnClick_Tab(int index)
    {
        curTabIdx = index;
        Rows.Choose(Tabs, index);
        Rows.ShowOnly(Modules, index);
        scrollView.VerticalPosition = 1;
        // Until the answer the old figures would stand below the new heads.
        myRankingTr.Owner.SetActive(false);
        scrollViewTr.Owner.SetActive(false);
        SendMyRankingReq();
    }

    public void SendMyRankingReq()
    {
        UIManager.instance.Wait();
        GameNet.TCP?.Send(KX_PLATFORM_MY_RANKING_LIST_REQ, p => p.Write((int)Kind));
    }

    public void SendRankingList() => GameNet.TCP?.Send(KX_PLATFORM_RANKING_LIST_REQ, p => p.Write((int)Kind));

    /// <summary>The list has come.</summary>
    public void InitTab()
    {
        Rows.Show(myRankingTr, scrollItemObj, [myRanking], (row, data) => row.SetData(this, data, Kind, isMine: true));
        Rows.Show(scrollViewTr, scrollItemObj, rankingList, (row, data) => row.SetData(this, data, Kind, isMine: false));
        myRankingTr.Owner.SetActive(true);
        scrollViewTr.Owner.SetActive(true);
        UIManager.instance.StopWaiting();
    }
}
