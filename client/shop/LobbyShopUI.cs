using static Ironveil.Client.GameServer_Client_ProtocolList;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

/// <summary>The shop. It switches between its five tabs and shows the result of a purchase.</summary>
public sealed class LobbyShopUI : UIBase
{
    /// <summary>This tab is not reported to the server.</summary>
    const byte MoneyTapCode = 8;

    /// <summary>The index of the tab for the capsule machines.</summary>
    const int CapsuleTab = 0;

    /// <summary>The server's number for each tab.</summary>
    static readonly byte[] TapCodes = [7, 1, 2, 3, MoneyTapCode];

    /// <summary>The highlights of the tabs.</summary>
    public SceneObject[] Taps = [];

    /// <summary>The captions of the tabs.</summary>
    public Text[] TapTxt = [];
    public SceneObject tapObj = null!;

    public CapsuleShopUI CapsuleShop = null!;
    public CharacterShopUI CharacterShop = null!;
    public WeaponShopUI WeaponShop = null!;
    public ItemShopUI ItemShop = null!;
    public CashShopUI CashShop = null!;

    [NotStored] public eShopType curShopType;

    /// <summary>Whether the table of characters has been read.</summary>
    [NotStored] public bool cLoadDataDone;

    /// <summary>Whether the table of weapons has been read.</summary>
    [NotStored] public bool wLoadDataDone;

    /// <summary>Whether the player is on the way from the capsule machines to their coins.</summary>
    [NotStored, Unused] public bool gotoCoinShop;

    /// <summary>The stage of the tutorial when the shop was last opened.</summary>
    [NotStored] public Tutorial_Type TutorialTYPE = Tutorial_Type.None;

    /// <summary>The pages of the tabs.</summary>
    public SceneObject[] Modules => Array.ConvertAll(Tabs, tab => tab.page);

    ShopTab[] Tabs => [CapsuleShop, CharacterShop, WeaponShop, ItemShop, CashShop];

    static LobbyUserData User => UserInfo.instance.myStats.lobbyuserData;

    static UIManager Screens => UIManager.instance;

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        User.location = MY_CURRENT_LOCATION.CAPSULESHOP;
        tapObj.SetActive(true);
        if (!cLoadDataDone || !wLoadDataDone)
            LoadData();

        // Forgets the tab of the last visit. Choose would ignore it as already open. The server needn't be told about
        // the capsule tab, because LobbyTopUI.OnClick_Shop has already done that.
        curShopType = eShopType.Capsule;
        TutorialTYPE = Tutorial.Instance.tutorial_Type;
        if (TutorialTYPE is Tutorial_Type.StartTutorial or Tutorial_Type.CharacterShop)
            Choose(eShopType.Character);
        else if (TutorialTYPE == Tutorial_Type.WeaponShop)
            Choose(eShopType.Weapon);
        else
            OpenInit();

        CheckBalance();
        ResetTextLanguage(Owner);
    }

    public override void OnClose()
    {
        EquipManager.SetLobbyOrigin(true);
        CapsuleShop.Leave();
        base.OnClose();
        ExitTap();
        // The top bar hides these buttons when it opens the shop above the inventory.
        Screens.GetOpen<InventoryUI>()?.OnOff_RepairStateButton(true);
    }

    public void LoadData()
    {
        CharacterShop.LoadData();
        WeaponShop.LoadData();
        ItemShop.LoadData();
        CashShop.LoadData();
    }

    /// <summary>Opens the tab requested by the top bar, or else the capsule machines.</summary>
    public void OpenInit()
    {
        var bar = Screens.GetOpen<LobbyTopUI>();
        if (bar is { gotoCashShop: true })
        {
            // The tab itself resets the request.
            Choose(eShopType.Money);
        }
        else if (bar is { gotoInvenShop: true })
        {
            ShowGoods((ShopGoods)bar.curInvenType);
            bar.gotoInvenShop = false;
        }
        else
        {
            SetModules(CapsuleTab);
        }
    }

    void ShowGoods(ShopGoods goods)
    {
        switch (goods)
        {
            case >= ShopGoods.Weapons and <= ShopGoods.Thrown or ShopGoods.Rifles:
                Choose(eShopType.Weapon);
                var weapons = goods switch
                {
                    ShopGoods.SniperRifles => weaponType.SniperRifle,
                    ShopGoods.Secondaries => weaponType.SecondaryWeapon,
                    ShopGoods.Melee => weaponType.MeleeWeapon,
                    ShopGoods.Thrown => weaponType.ThrowingWeapon,
                    _ => weaponType.AssaultRifle,
                };
                WeaponShop.OnClick_Filter((int)weapons);
                break;
            case >= ShopGoods.Characters and <= ShopGoods.Accessory:
                Choose(eShopType.Character);
                if (goods >= ShopGoods.Head)
                    CharacterShop.OnClick_Filter((int)equipType.Head + (goods - ShopGoods.Head));

                break;
            case ShopGoods.Consumables or ShopGoods.Packages:
                Choose(eShopType.Item);
                if (goods == ShopGoods.Packages)
                    ItemShop.OnClick_Filter((int)eItemItemType.Package);

                break;
            default:
                SetModules(CapsuleTab);
                break;
        }
    }

    public void Choose(eShopType tab) => OnClick_Tap((int)tab - 1);

    public void OnClick_Tap(int index)
    {
        var isAlreadyOpen = (int)curShopType == index + 1;
        if (isAlreadyOpen || index < 0 || index >= Taps.Length)
            return;

        SetModules(index);
        // Without a capsule machine, that tab has already switched to another one.
        var hasSwitched = (int)curShopType != index + 1;
        if (hasSwitched)
            return;

        Send_TapInfo(TapCodes[index]);
    }

    /// <summary>Shows a tab. The indexes start at 0, the values of <see cref="eShopType"/> at 1.</summary>
    public void SetModules(int index)
    {
        curShopType = (eShopType)(index + 1);
        CapsuleShop.Leave();
        Rows.ShowOnly(Taps, index);
        Rows.ShowOnly(Modules, index);
        for (var i = 0; i < TapTxt.Length; i++)
            TapTxt[i].Color = i == index ? Color.Black : Color.White;

        // What was tried on in another tab doesn't stay on the character.
        EquipManager.SetLobbyOrigin(isShopOff: true);
        ShowFigure();
        ModuleInit(index);
    }

    /// <summary>Shows the character or the capsule machine beside the tabs that have one.</summary>
    public void ShowFigure()
    {
        var hasCharacter = curShopType is eShopType.Character or eShopType.Weapon;
        Screens.GetUI<Lobby_MainUI>(false)?.CharacterObjSetting(hasCharacter ? PageState.Shop : PageState.None, true);
        if (curShopType == eShopType.Capsule)
            CapsuleShop.ShowMachine();
    }

    public void ModuleInit(int index) => Tabs[index].Init(this);

    /// <summary>Tells the server which tab the player has opened.</summary>
    public void Send_TapInfo(byte type)
    {
        if (type == MoneyTapCode)
            return;

        ExitTap();
        // Only the type is used. The other fields are always 0.
        GameNet.TCP?.Send(KX_ENTERFORCESETTING_REQ, p => p.Write([0, 0, type, 0], 0, 4));
    }

    public void ReciveCapsuleShop_Info_Ack(OrderedDictionary<ushort, CAPSULE_INFO> table) =>
        CapsuleShop.dCapsuleInfo = table;

    /// <summary>Called when the server has answered a purchase. The player's data is already up to date.</summary>
    public void Buy_CashItem_Ack(sbyte result)
    {
        if (result == Purchase.Done)
            RefreshItem();

        if (result == Purchase.Done && Tutorial.IsTutorial())
            ContinueTutorial();
        else
            Purchase.ShowResult(result);

        // The details of the item, with the button that bought it, close after any result.
        Screens.GetOpen<Popup_Info>()?.OnClick_Confirm();
        if (result != Purchase.Done && !Screens.IsOpen<Popup_PurchaseAll>())
            Screens.StopWaiting();

        // The popup with the discounts loads its offers again.
        if (Screens.IsOpen<Popup_Event>())
            Screens.GetUI<Lobby_MainUI>(false)?.EventItem_Req();
    }

    void ContinueTutorial()
    {
        var tutorial = Screens.GetUI<Tutorial_Manager>(true);
        if (curShopType == eShopType.Weapon)
        {
            tutorial?.Tutorial_WeaponShopEnd();
        }
        else if (curShopType == eShopType.Character)
        {
            SetBasicCharacter();
            tutorial?.HideShopGuide();
            tutorial?.Tutorial_NextStageOpen();
        }
    }

    /// <summary>
    /// Updates which goods of the open tab the player owns. Those of the money tab have their own messages.
    /// </summary>
    public void RefreshItem()
    {
        if (curShopType == eShopType.Character)
            CharacterShop.RefreshItems();
        else if (curShopType == eShopType.Weapon)
            WeaponShop.RefreshItems();
        else if (curShopType == eShopType.Item)
            ItemShop.RefreshItems();
    }

    /// <summary>Selects the character that the player received last.</summary>
    public void SetBasicCharacter()
    {
        if (User.kx_character is not [.., var bought])
            return;

        GameNet.TCP?.Send(KX_SAVEBASICCHARACTERINDB_REQ, p => p.Write(bought.ig_usn));
        User.fg_usn = bought.ig_usn;
        Screens.GetUI<Lobby_MainUI>(false)?.ViewCharacter(false);
    }

    /// <summary>
    /// The items that the player is trying on, without those from the player's own outfit and those owned for good.
    /// Buying a rented item again extends it.
    /// </summary>
    public CharacterShopItem[] GetSelectedItem()
    {
        var codes = new List<string>(CharacterShop.selectedItemList);
        foreach (var worn in CharacterShop.baseEquitList)
            codes.Remove(worn);

        return [.. codes.Select(code => CharacterShop.originItemList.Find(item => item.itemCode == code))
            .OfType<CharacterShopItem>().Where(item => !User.Owns(item.itemCode, forGood: true))];
    }

    /// <summary>Scrolls a list to its top.</summary>
    public static void InitViewPos(Transform content) =>
        content.Parent!.Parent!.Owner.Get<ScrollView>()!.VerticalPosition = 1;
}
