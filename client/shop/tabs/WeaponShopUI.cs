using System.Collections;

namespace Ironveil.Client;

/// <summary>The shop's tab for weapons. The lobby's character holds the selected one.</summary>
public sealed class WeaponShopUI : ShopTab
{
    [NotStored] public List<WeaponShopItem> originItemList = [];

    /// <summary>The entries of the selected filter, in the order of the list.</summary>
    [NotStored] public List<WeaponShopItem> tempItemList = [];
    [NotStored] public weaponType curFilterType;
    [NotStored] public List<WeaponItemObj> itemObjArr = [];

    /// <summary>Whether the tab has been opened before.</summary>
    [NotStored] public bool isCreate;

    /// <summary>One for each <see cref="weaponType"/> except the first, None.</summary>
    public ShopFilter[] filterObjs = [];
    public WeaponItemObj itemObj = null!;
    public SceneObject filter = null!;

    /// <summary>The code of the weapon that the character holds; empty for none.</summary>
    public string SelectedWeapon { get; private set; } = "";

    public void LoadData() => Load(LoadCSVData());

    IEnumerator LoadCSVData()
    {
        yield return ReadByFrames(CSVManager.CSVList.WeaponShopList, originItemList, WeaponShopItem.Read);
        Shop.wLoadDataDone = true;
        yield return null;
        if (isCreate)
            CreateItemObj();
    }

    public override void Init(LobbyShopUI ui)
    {
        SelectedWeapon = "";
        filter.SetActive(true);
        // A player who comes from the inventory gets the filter chosen there.
        if (Screens.GetUI<LobbyTopUI>(false) is not { gotoInvenShop: true })
            OnClick_Filter((int)weaponType.AssaultRifle);

        isCreate = true;
    }

    public void OnClick_Filter(int index)
    {
        curFilterType = (weaponType)index;
        Highlight(filterObjs, index - 1);
        LobbyShopUI.InitViewPos(itemViewTr);
        CreateItemObj();
    }

    void CreateItemObj()
    {
        var onlySp = Tutorial.IsTutorial();
        var matching = originItemList.Where(item => item.itemType == curFilterType && !(onlySp && item.isCash));
        tempItemList = [.. matching.OrderByDescending(item => item.itemSort)];
        itemObjArr = Rows.Show(itemViewTr, itemObj, tempItemList, (row, item) => row.Show(item));
    }

    public void RefreshItems() => itemObjArr.ForEach(row => row.SetData());

    /// <summary>Puts a weapon into the character's hands, or takes it away again.</summary>
    public void SelectItem(string code)
    {
        SelectedWeapon = code == SelectedWeapon ? "" : code;
        EquipManager.SetLobbyWeapon(SelectedWeapon, asn: -1);
        RefreshItems();
    }
}
