using System.Collections;

namespace Ironveil.Client;

/// <summary>Buys all the outfit items that the player is trying on, with one request after another.</summary>
public sealed class Popup_PurchaseAll : UIBase
{
    /// <summary>Seconds between two requests.</summary>
    const double RequestInterval = 0.1;

    public Transform itemViewTr = null!;
    public PurchaseItem itemObj = null!;

    /// <summary>Shows the item whose row was clicked last.</summary>
    public Image uiImage = null!;
    public SceneObject noItemTxt = null!;
    public Text uiSP = null!;
    public Text uiClan = null!;
    public Text uiCASH = null!;

    /// <summary>
    /// Whether more requests follow. Meanwhile <see cref="Purchase.ShowResult"/> only reports failures.
    /// </summary>
    [NotStored] public bool isDelay;
    [NotStored] public List<PurchaseItem> itemObjArr = [];
    [NotStored] public CharacterShopItem[] itemsInfo = [];

    Routine? buying;

    public int iSP => Total(isCash: false);

    public int iCash => Total(isCash: true);

    /// <summary>The price in clan coins, which is always 0.</summary>
    public int iClan => 0;

    static LobbyShopUI Shop => UIManager.instance.GetUI<LobbyShopUI>(true)!;

    int Total(bool isCash) =>
        itemObjArr.Where(row => row.item.isCash == isCash).Sum(row => row.item.itemPrices[row.periodIdx]);

    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        Init();
    }

    public override void OnClose()
    {
        UIManager.instance.StopWaiting();
        base.OnClose();
    }

    /// <summary>Lists the outfit, with the first option selected for each item.</summary>
    public void Init()
    {
        isDelay = false;
        itemsInfo = Shop.GetSelectedItem();
        noItemTxt.SetActive(itemsInfo.Length == 0);
        uiImage.Sprite = itemsInfo.FirstOrDefault()?.Picture;
        CreateItemObj();
    }

    void CreateItemObj()
    {
        itemObjArr = Rows.Show(itemViewTr, itemObj, itemsInfo, (row, item) => row.SetData(item, this));
        SetPrice();
    }

    public void SetPrice()
    {
        uiSP.Value = Numbers.Grouped(iSP);
        uiClan.Value = Numbers.Grouped(iClan);
        uiCASH.Value = Numbers.Grouped(iCash);
    }

    /// <summary>Removes an item from the outfit.</summary>
    public void Remove(CharacterShopItem item)
    {
        // Selecting an item that is already worn takes it off.
        Shop.CharacterShop.SelectItem(item.itemCode, isCharacter: false, isBuy: false);
        Init();
    }

    public bool AvailableBuy() => Price.CanPay(iCash, isCash: true) && Price.CanPay(iSP, isCash: false);

    public void OnClick_PurchaseAll()
    {
        if (buying is not { IsRunning: true } && AvailableBuy() && UIManager.instance.WaitFor(RequestKind.Purchase))
            buying = StartRoutine(DelayPurchase());
    }

    IEnumerator DelayPurchase()
    {
        for (var i = 0; i < itemObjArr.Count; i++)
        {
            isDelay = i < itemObjArr.Count - 1;
            Purchase_Process(itemObjArr[i].item, itemObjArr[i].periodIdx);
            yield return Wait.Seconds(RequestInterval);
        }

        yield return null;
        Shop.CharacterShop.OnClick_Reset();
        OnClose();
    }

    public static void Purchase_Process(CharacterShopItem item, int periodIdx) => Purchase.BuyArms(item, periodIdx);

    public void OnClick_Cancel() => OnClose();
}
