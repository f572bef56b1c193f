using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>The card of a battle pass reward.</summary>
public sealed class BattlePassItem : Component
{
    public const int Claimable = 0, Locked = 1, Received = 2;

    /// <summary>The labels of the free track and of the track of the pass.</summary>
    public SceneObject[] textImageObjs = [];

    /// <summary>Shown while the reward can be claimed, is locked, and was claimed.</summary>
    public SceneObject[] buttonObjs = [];
    public RewardCard itemImage = null!;
    public Image rankImage = null!;
    public Text rankName = null!;
    public Text itemNameT = null!;

    [NotStored] public Lobby_BattlePass thisBattlePass = null!;
    [NotStored] public BattlePassItemInfo info = null!;

    /// <summary>The row in the server's list.</summary>
    [NotStored] public int passInfoNum;

    /// <summary>The position in that row.</summary>
    [NotStored] public int rewardItemNum;

    BattlePassInfo? Row => thisBattlePass.battlePassInfo.ElementAtOrDefault(passInfoNum);

    public void Init(Lobby_BattlePass battlePass, BattlePassItemInfo info, int infoNum, int _rewardItemNum)
    {
        thisBattlePass = battlePass;
        this.info = info;
        passInfoNum = infoNum;
        rewardItemNum = _rewardItemNum;
        SetRankImage();
        SetPassImage();
        itemNameT.Value = info.itemName;
        Show(Locked);
        SetReceiveButton();
    }

    void SetRankImage()
    {
        const int size = 120;
        rankImage.Sprite = thisBattlePass.GetImage(info.rankNum, "RankImage", size);
        ShowRankName();
    }

    public void ShowRankName() => rankName.Value = Popup_RankUPUI.NameOf(info.rankNum);

    void SetPassImage() => Rows.ShowOnly(textImageObjs, info.usePass ? 1 : 0);

    /// <summary>A normal reward is highlighted while it can be claimed.</summary>
    void SetItemImage(bool isClaimable)
    {
        var rarity = isClaimable ? Rarity.Ready : Rarity.Normal;
        if (info.IsBest(rewardItemNum))
            rarity = Rarity.Top;
        else if (info.usePass)
            rarity = Rarity.Rare;

        thisBattlePass.LookOf(info).ShowOn(itemImage, rarity);
    }

    public void SetReceiveButton()
    {
        if (thisBattlePass.battlePassInfo.Count > 0)
            Show(Row is { } row ? StateIn(row) : Locked);
    }

    int StateIn(BattlePassInfo row)
    {
        var state = row.rewards.ElementAtOrDefault(rewardItemNum);
        // The third reward of a row needs the pass even if the table puts it on the free track.
        var isThird = rewardItemNum == 2;
        var needsPass = info.usePass || isThird || state == BattlePassInfo.NeedsPass;
        if (needsPass && row.m_nIsPay != 1)
            return Locked;

        if (state == BattlePassInfo.Taken)
            return Received;

        return UserInfo.instance.myStats.lobbyuserData.rank >= info.rankNum ? Claimable : Locked;
    }

    public void OnClick_ReceiveButton()
    {
        if (thisBattlePass.battlePassInfo.Count == 0 || !UIManager.instance.WaitFor(RequestKind.BattlePass))
            return;

        GameNet.TCP?.Send(KX_PLATFORM_BATTLEPASS_REWARD_REQ, p =>
        {
            p.Write(info.rankNum);
            p.Write(rewardItemNum);
        });
        thisBattlePass.rewardInfoNum = passInfoNum;
        thisBattlePass.rewardItemNum = rewardItemNum;
        thisBattlePass.nowReceiveLoadImageName = info.loadImageName;
        thisBattlePass.nowReceiveItemName = info.itemName;
    }

    /// <summary>Called when the server has given the reward.</summary>
    public void RewardReceiveButton()
    {
        if (Row is { } row && rewardItemNum < row.rewards.Length)
            row.rewards[rewardItemNum] = BattlePassInfo.Taken;

        thisBattlePass.BattlePassItemAllReset();
        Show(Received);
    }

    void Show(int state)
    {
        Rows.ShowOnly(buttonObjs, state);
        SetItemImage(state == Claimable);
    }
}
