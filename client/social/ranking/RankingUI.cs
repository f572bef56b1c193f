using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>The rankings by points, wins, kills and survival, with the player's own place at the top.</summary>
public sealed class RankingUI : UIBase
{
    public Button[] Tabs = [];

    /// <summary>The page of each tab.</summary>
    public SceneObject[] Modules = [];

    /// <summary>The list on each page.</summary>
    public Transform[] scrollViewTr = [];

    /// <summary>The parent of the player's own row on each page.</summary>
    public Transform[] myRankingTr = [];

    /// <summary>The template of a row.</summary>
    public RankingItemObj scrollItemObj = null!;

    [NotStored] public int curTabIdx;

    /// <summary>The list of the selected tab.</summary>
    [NotStored] public Transform curViewTr = null!;

    /// <summary>The parent of the player's own row in the selected tab.</summary>
    [NotStored] public Transform curMyTr = null!;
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
        curViewTr = scrollViewTr[index];
        curMyTr = myRankingTr[index];
        Rows.Choose(Tabs, index);
        Rows.ShowOnly(Modules, index);
        curViewTr.Owner.GetAbove<ScrollView>()!.VerticalPosition = 1;
        SendMyRankingReq();
    }

    public void SendMyRankingReq()
    {
        UIManager.instance.Wait();
        GameNet.TCP?.Send(KX_PLATFORM_MY_RANKING_LIST_REQ, p => p.Write((int)Kind));
    }

    /// <summary>Called when the player's own place has arrived.</summary>
    public void SendRankingList() => GameNet.TCP?.Send(KX_PLATFORM_RANKING_LIST_REQ, p => p.Write((int)Kind));

    /// <summary>Called when the list has arrived.</summary>
    public void InitTab()
    {
        CreateItemObj(curMyTr, [myRanking], isMine: true);
        CreateItemObj(curViewTr, rankingList, isMine: false);
        UIManager.instance.StopWaiting();
    }

    void CreateItemObj(Transform list, IEnumerable<RankingData> entries, bool isMine)
    {
        Rows.Show(list, scrollItemObj, entries, (row, data) =>
        {
            row.item = data;
            row.itemType = curTabIdx;
            row.SetData(isMine);
        });
    }
}
