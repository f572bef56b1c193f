using System.Collections;

namespace Ironveil.Client;

/// <summary>The shop's tab for characters and outfit items.</summary>
public sealed partial class CharacterShopUI : ShopTab
{
    /// <summary>All entries of the tab.</summary>
    [NotStored] public List<CharacterShopItem> originItemList = [];

    /// <summary>The entries of the selected filter, in the order of the list.</summary>
    [NotStored] public List<CharacterShopItem> tempItemList = [];
    [NotStored] public equipType curFilterType;
    [NotStored] public List<CharacterItemObj> itemObjArr = [];

    /// <summary>Whether the tab has been opened before.</summary>
    [NotStored] public bool isCreate;

    /// <summary>Characters, head and face together, and one for each other slot.</summary>
    public ShopFilter[] filterObjs = [];
    public CharacterItemObj itemObj = null!;

    public void LoadData() => Load(LoadCSVData());

    IEnumerator LoadCSVData()
    {
        yield return ReadByFrames(CSVManager.CSVList.CharacterShopList, originItemList, CharacterShopItem.Read);
        Shop.cLoadDataDone = true;
        yield return null;
        if (isCreate)
            CreateItemObj();
    }

    public override void Init(LobbyShopUI ui)
    {
        BeginOutfit();
        OnClick_Filter((int)equipType.Character);
        isCreate = true;
    }

    public void OnClick_Filter(int index)
    {
        curFilterType = (equipType)index;
        // Head and face share the second filter, so all later kinds are one position further left.
        Highlight(filterObjs, curFilterType <= equipType.Head ? index - 1 : index - 2);
        // The shared filter has two captions, and the second one is for the face.
        if (curFilterType == equipType.Face)
            filterObjs[1].Show(isSelected: true, face: 1);

        LobbyShopUI.InitViewPos(itemViewTr);
        CreateItemObj();
    }

    /// <summary>Selects the next filter. After the last one comes the first.</summary>
    public void OnClick_RightBtn()
    {
        var next = curFilterType >= equipType.Accessory ? equipType.Character : curFilterType + 1;
        OnClick_Filter((int)next);
    }

    void CreateItemObj()
    {
        var matching = originItemList.Where(item => item.itemType == curFilterType);
        // With the current table, DistinctBy removes nothing, because the options of an item are already one entry.
        if (curFilterType != equipType.Character)
            matching = matching.DistinctBy(item => item.itemCode);
        else if (Tutorial.IsTutorial())
            matching = matching.Where(item => !item.isCash);

        tempItemList = [.. matching.OrderBy(item => item.itemPrices[0])];
        itemObjArr = Rows.Show(itemViewTr, itemObj, tempItemList, (row, item) => row.Show(item));
    }

    public void RefreshItems() => itemObjArr.ForEach(row => row.SetData());
}
