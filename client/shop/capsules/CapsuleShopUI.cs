using System.Globalization;
using System.Numerics;

namespace Ironveil.Client;

/// <summary>
/// The capsule tab of the shop. It lists the machines and the prizes of the selected one, which is shown beside them.
/// </summary>
public sealed partial class CapsuleShopUI : ShopTab
{
    static readonly Vector3 MachinePosition = new(0.7f, 0.6f, 0);

    /// <summary>The distance of the camera from the machine, as a fraction of that on the main page.</summary>
    const float CameraDistance = 0.75f;

    /// <summary>The machines in the server's order. This object is shared with <see cref="Network_Lobby"/>.</summary>
    [NotStored] public OrderedDictionary<ushort, CAPSULE_INFO> dCapsuleInfo = [];

    /// <summary>The ids of the machines in the order of the list.</summary>
    [NotStored] public List<ushort> lCapsuleList = [];
    [NotStored] public ushort iSelectedListID;

    /// <summary>Whether the selected machine takes coins bought with cash.</summary>
    [NotStored] public bool bSelectedCash;

    /// <summary>The prizes of the selected machine. Those with several durations are listed once.</summary>
    [NotStored] public List<SUB_CAPSULE_INFO> lCapsuleInfo = [];
    [NotStored] public List<CapsuleListObj> listObjArr = [];
    [NotStored, Unused] public List<CapsuleItemObj> itemObjArr = [];

    /// <summary>The model of the machine; null in the tutorial.</summary>
    [NotStored] public CapsuleBox? CapsuleBox;

    /// <summary>The mark on the floor below the machine.</summary>
    [NotStored] public SceneObject? Indicate;

    /// <summary>Contains the cards of the machines.</summary>
    public Transform listViewTr = null!;
    public CapsuleListObj capsuleListObj = null!;
    public CapsuleItemObj capsuleItemObj = null!;

    /// <summary>The icons on the three draw buttons: first those for cash coins, then those for SP coins.</summary>
    public SceneObject[] capsuleCoins = [];
    public Text uiCashCoin = null!;
    public Text uiSPCoin = null!;

    public override void Init(LobbyShopUI ui)
    {
        bSelectedCash = false;
        LobbyShopUI.InitViewPos(listViewTr);
        LobbyShopUI.InitViewPos(itemViewTr);
        if (dCapsuleInfo.Count == 0)
        {
            ui.Choose(eShopType.Character);
            Screens.OpenTextUI(Texts.Notice, Texts.TryAgain);
            return;
        }

        CreateListObj();
        Choose(lCapsuleList[0]);
    }

    /// <summary>Leaves the tab and ends whatever is in progress.</summary>
    public void Leave()
    {
        StopAllRoutines();
        EndDraws();
        ShowResult(false);
        HideMachine();
    }

    public void ShowMachine()
    {
        if (Tutorial.IsTutorial())
            return;

        CapsuleBox = CapsuleBox.OrNull() ?? Create("Character/CapsuleBox")?.Get<CapsuleBox>();
        Indicate = Indicate.OrNull() ?? Create("Effect/Indicate_Capsule");
        CapsuleBox?.Owner.SetActive(true);
        Indicate?.SetActive(true);
        Lobby_MainUI.SetCharacterCamera(PageState.Shop, MachinePosition, CameraDistance);
    }

    static SceneObject? Create(string path) =>
        ResourceManager.Instance.Load<SceneObject>(path) is { } template
            ? SceneObject.Copy(template, MachinePosition, Quaternion.Identity)
            : null;

    public void HideMachine()
    {
        CapsuleBox.OrNull()?.Owner.SetActive(false);
        Indicate.OrNull()?.SetActive(false);
    }

    /// <summary>Updates the machines and keeps the selected one.</summary>
    public void RefreshData(OrderedDictionary<ushort, CAPSULE_INFO> table)
    {
        dCapsuleInfo = table;
        CreateListObj();
        SetItemInfo();
    }

    void CreateListObj()
    {
        lCapsuleList = [.. dCapsuleInfo.Keys];
        listObjArr = Rows.Show(listViewTr, capsuleListObj, lCapsuleList, (row, machine) => row.SetData(machine));
    }

    public void Choose(ushort machine)
    {
        iSelectedListID = machine;
        CapsuleBox.OrNull()?.Arrive();
        SetItemInfo();
    }

    void SetItemInfo()
    {
        lCapsuleInfo.Clear();
        if (dCapsuleInfo.TryGetValue(iSelectedListID, out var machine))
        {
            bSelectedCash = machine.iscash;
            var prizes = machine.sub_capsule_info;
            lCapsuleInfo.AddRange(prizes.Where((prize, i) => i == 0 || prize.cid != prizes[i - 1].cid));
        }

        foreach (var row in listObjArr)
            row.ShowSelected(row.machineNo == iSelectedListID);

        for (var i = 0; i < capsuleCoins.Length; i++)
        {
            var isCashIcon = i < capsuleCoins.Length / 2;
            capsuleCoins[i].SetActive(isCashIcon == bSelectedCash);
        }

        UpdateCoin();
        itemObjArr = Rows.Show(itemViewTr, capsuleItemObj, lCapsuleInfo, (row, prize) => row.SetData(prize));
    }

    public void UpdateCoin()
    {
        Screens.GetUI<LobbyTopUI>(false)?.UpdateMoney();
        uiCashCoin.Value = User.cash_coin.ToString(CultureInfo.InvariantCulture);
        uiSPCoin.Value = User.sp_coin.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Opens the coins in the money tab.</summary>
    public void OnClick_OpenBuyCouponPopup()
    {
        Shop.gotoCoinShop = true;
        Shop.Choose(eShopType.Money);
    }

    /// <summary>Buys coins without leaving the capsule tab.</summary>
    public void OnClick_CoinPacks() => Screens.Open<Popup_BuyCoupon>();

    public void OnClick_Probability() => Screens.Open<DrawProbabilityUI>();
}
