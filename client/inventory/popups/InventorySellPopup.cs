using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

/// <summary>Sells a weapon for SP.</summary>
public sealed class InventorySellPopup : UIBase
{
    public Text SellText = null!;
    public Text itemName = null!;
    public Image picture = null!;

    /// <summary>The serial number of the weapon.</summary>
    [NotStored] public int Myisn;

    /// <summary>The weapon's row in the inventory.</summary>
    [NotStored] public SceneObject? Call;

    /// <param name="price">The price without the enchantment bonus.</param>
    public void GetInfo(int serial, SceneObject? row, int price)
    {
        Myisn = serial;
        Call = row;
        var item = UserInfo.instance.myStats.lobbyuserData.kx_item.GetValueOrDefault(serial);
        var look = ItemLook.Weapon(item.itemcode);
        picture.Sprite = look.Picture;
        EnchantLook.ShowName(itemName, look.Caption, item.enchant_grade);
        var bonus = EnchantLook.Bonus(item.enchant_grade, "ADD_RESELLPRICE");
        SellText.Value = Numbers.Whole(ItemRules.Resale(price, bonus)) + " SP";
    }

    public void TouchOK()
    {
        if (UIManager.instance.WaitFor(RequestKind.Sale))
            GameNet.TCP?.Send(KX_SELLITEM_REQ, p => p.Write(Myisn));
    }

    /// <summary>Called when the weapon was sold.</summary>
    public void DestoryItem()
    {
        UIManager.instance.StopWaiting();
        InventoryUI.RemoveItem(Myisn, Call);
    }

    public void TochClose() => OnClose();

    public override void OnClose()
    {
        InventoryUI.CoverEffects(false);
        base.OnClose();
    }
}
