using System.Collections;
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>
/// The battle pass page: five passes, each with a row of rewards that are unlocked by ranks. It opens when the
/// server's list has arrived.
/// </summary>
public sealed class Lobby_BattlePass : UIBase
{
    /// <summary>Later rows of the server's list are for the SP passes, which have no tabs.</summary>
    const int RowsWithTabs = 19;

    const int PassTitle = 2624;

    public ButtonOption[] select_Buttons = [];
    public RowSlide[] content = [];

    /// <summary>The buttons that move the row.</summary>
    public Button[] arrows = [];
    public BestReward[] bestRewardItems = [];
    public BattlePassItem itemObject = null!;

    [NotStored] public List<BattlePassInfo> battlePassInfo = [];
    [NotStored] public List<BattlePassItem> battlePassItemList = [];

    /// <summary>The visible page, starting at 0.</summary>
    [NotStored] public int nowSelectNum;

    /// <summary>The pass that is being taken, starting at 1.</summary>
    [NotStored] public int nowBuyBattlePass;

    // The reward that is being claimed: its row in the server's list, its position in that row, picture and name.
    [NotStored] public int rewardInfoNum;
    [NotStored] public int rewardItemNum;
    [NotStored] public string nowReceiveLoadImageName = "";
    [NotStored] public string nowReceiveItemName = "";

    static UIManager Screens => UIManager.instance;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        ResetOption();
        if (battlePassItemList.Count == 0)
        {
            StartRoutine(Build());
            return;
        }

        BattlePassItemAllReset();
        Screens.StopWaiting();
    }

    public override void OnLanguageChanged() => battlePassItemList.ForEach(slot => slot.ShowRankName());

    /// <summary>Goes back to the start of the first pass.</summary>
    public void ResetOption()
    {
        // Each row of the server's list also says whether the player owns its pass, so one row per tab is enough.
        var rowsOfTabs = battlePassInfo.Take(RowsWithTabs).ToList();
        foreach (var (i, tab) in select_Buttons.Index())
        {
            var pass = rowsOfTabs.FindLast(row => row.type == i + 1);
            tab.ShowOwned(pass is { m_nIsPay: 1 });
        }

        foreach (var row in content)
            row.Rewind();

        ShowPage(0, isImmediate: true);
    }

    /// <summary>Creates the rewards of all passes from the table, in steps so that no frame takes too long.</summary>
    IEnumerator Build()
    {
        yield return null;
        // The last row is left out, because it only comes from the final line break.
        var rows = CSVManager.instance
            .GetCSV(CSVManager.CSVList.BattlePassReward)
            .OrEmptyIfNull()
            .SkipLast(1)
            .Select(BattlePassItemInfo.ReadRow)
            .Where(row => row.Count > 0)
            .ToList();
        BestRewardItemSet(rows.SelectMany(row => row.Where((reward, j) => reward.IsBest(j))));
        yield return null;
        foreach (var (infoNum, row) in rows.Index())
        {
            if (content.ElementAtOrDefault(row[0].passNum - 1) is not { } page)
                continue;

            foreach (var (j, reward) in row.Index())
            {
                battlePassItemList.Add(SceneObject.Copy(itemObject, page.Transform));
                battlePassItemList[^1].Init(this, reward, infoNum, j);
            }
        }

        Screens.StopWaiting();
    }

    void BestRewardItemSet(IEnumerable<BattlePassItemInfo> rewards)
    {
        foreach (var (banner, reward) in bestRewardItems.Zip(rewards))
            banner.Show(reward, LookOf(reward).Picture);
    }

    /// <summary>Large pictures are stored with those of the supply box.</summary>
    public RewardLook LookOf(BattlePassItemInfo reward)
    {
        var look = RewardLook.Named(reward.loadImageName, "Equipment", "Weapon", "Item");
        return GetImage_Event("SupplyBox", "Item", reward.loadImageName) is { } large
            ? look with { Picture = large }
            : look;
    }

    public void OnClick_PassRank_Slot(int slotNum)
    {
        if (slotNum == nowSelectNum || select_Buttons.Any(tab => tab.IsSliding))
            return;

        CoroutineReset();
        ShowPage(slotNum, isImmediate: false);
    }

    /// <summary>Finishes the scrolling of the visible row at once.</summary>
    public void CoroutineReset() => content[nowSelectNum].GoTargetSlotPos();

    void ShowPage(int page, bool isImmediate)
    {
        nowSelectNum = page;
        foreach (var (i, tab) in select_Buttons.Index())
            tab.Select(i == page, isImmediate);
    }

    protected override void EveryFrame() => content[nowSelectNum].ShowArrows(arrows);

    public void OnClick_SlotMove(bool isRight) => content[nowSelectNum].Move(isRight);

    /// <summary>
    /// Only the first pass can be taken. Players of the local server already own the others, so their buttons are
    /// hidden.
    /// </summary>
    public void OnClick_BuyBattlePass(int passNum)
    {
        if (passNum != 1 || !Screens.WaitFor(RequestKind.BattlePass))
            return;

        nowBuyBattlePass = passNum;
        GameNet.TCP?.Send(KX_PLATFORM_BATTLEPASS_BUY_REQ, p => p.Write(passNum));
    }

    public void BuyBattlePass_ACK()
    {
        select_Buttons.ElementAtOrDefault(nowBuyBattlePass - 1)?.ShowOwned(true);
        BuyBattlePass_ButtonSetting();
        Screens.GetUI<LobbyTopUI>(true)?.UpdateMoney();
        Screens.OpenTextUI(PassTitle, Texts.Bought);
        Screens.StopWaiting();
    }

    void BuyBattlePass_ButtonSetting()
    {
        foreach (var row in battlePassInfo.Where(row => row.type == nowBuyBattlePass))
            row.m_nIsPay = 1;

        BattlePassItemAllReset();
    }

    /// <summary>The reward itself arrives by mail.</summary>
    public void BattlePass_Reward_ACK()
    {
        var claimed = battlePassItemList.Find(slot =>
            slot.passInfoNum == rewardInfoNum && slot.rewardItemNum == rewardItemNum);
        claimed?.RewardReceiveButton();
        Popup_RewardResultMessageUI.Open()?.Init_BattlePassReward(nowReceiveLoadImageName, nowReceiveItemName);
        nowReceiveLoadImageName = nowReceiveItemName = "";
        Screens.GetUI<LobbyTopUI>(true)?.SendMailCheck();
        Screens.StopWaiting();
    }

    public void BattlePassItemAllReset() => battlePassItemList.ForEach(slot => slot.SetReceiveButton());
}
