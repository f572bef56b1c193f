/*
 * Shows how many coins an item would bring and, on confirmation, asks the server to dismantle it.
 * GetInfo fills the popup and keeps the serial number and row in static fields, TouchOK sends the
 * number and closes, and DestoryCallItem uses both fields to remove the item. They must therefore
 * stay unchanged between the request and its answer.
 */
using static Ironveil.Client.GameServer_Client_PlatformLogin;

namespace Ironveil.Client;

/// <summary>
/// Dismantles a weapon or an outfit item for coins. The popup closes before the answer arrives, which still needs its
/// data.
/// </summary>
public sealed class InventoryDestoryPopup : UIBase
{
    const int WarningText = 1408, CapsuleCoinsText = 5313, SupplyCoinsText = 5314;

    /// <summary>The serial number of the item.</summary>
    public static int MyIsn;

    /// <summary>The item's row in the inventory.</summary>
    public static SceneObject? MyCallItem;

    /// <summary>
    /// Static values would otherwise outlast a reset, so each returns to its initial value.
    /// </summary>
    static InventoryDestoryPopup() => Host.Resetting += () =>
    {
        MyIsn = 0;
        MyCallItem = null;
        isDismantleWeapon = true;
    };

    public new Text Name = null!;
    public Image ItemImage = null!;
    public SceneObject WeaponeTitle = null!;
    public SceneObject EquitMentTitle = null!;

    // The number of coins that the player gets.
    public Text WeaponeText = null!;
    public Text EquitMentText = null!;
    public Text Infomation = null!;

    public static bool isDismantleWeapon { get; private set; } = true;

    public void GetInfo(int serial, SceneObject? row)
    {
        MyIsn = serial;
        MyCallItem = row;
        var item = UserInfo.instance.myStats.lobbyuserData.kx_item.GetValueOrDefault(serial);
        var code = item.itemcode;
        // Closes for anything but a weapon or an outfit item. The serial number and row are
        // already replaced by then, while isDismantleWeapon keeps its previous value.
        if (!ItemRules.IsWeapon(code) && !ItemRules.IsCostume(code))
        {
            OnClose();
            return;
        }

        isDismantleWeapon = ItemRules.IsWeapon(code);
        WeaponeTitle.SetActive(isDismantleWeapon);
        WeaponeText.Owner.SetActive(isDismantleWeapon);
        // A weapon's coins depend on its resale price and on whether it is permanent; an outfit
        // item brings a fixed number. Both texts are filled, but only the matching one is visible.
        WeaponeText.Value = UIUtil.GetLanguageText(CapsuleCoinsText,
            ItemRules.CoinsForWeapon(ItemLook.ResalePrice(code), ItemLook.IsPermanent(item.timeleft)));
        EquitMentTitle.SetActive(!isDismantleWeapon);
        EquitMentText.Owner.SetActive(!isDismantleWeapon);
        EquitMentText.Value = UIUtil.GetLanguageText(SupplyCoinsText, ItemRules.CoinsForCostume);
        var look = ItemLook.Of(code);
        EnchantLook.ShowName(Name, look.Caption, item.enchant_grade);
        ItemImage.Sprite = look.Picture;
        Infomation.Value = GetLanguageText(WarningText);
    }

    public void TouchOK()
    {
        // If the wait can't begin, nothing is sent and the popup stays open.
        if (!UIManager.instance.WaitFor(RequestKind.Dismantling))
            return;

        GameNet.TCP?.Send(KX_PLATFORM_DECOMPOSITION_REQ, p => p.Write(MyIsn));
        OnClose();
    }

    /// <summary>Called when the item was dismantled.</summary>
    public static void DestoryCallItem()
    {
        // Ends the wait that TouchOK began.
        UIManager.instance.StopWaiting();
        // Needs both fields, so they are cleared only afterwards.
        InventoryUI.RemoveItem(MyIsn, MyCallItem);
        MyIsn = 0;
        MyCallItem = null;
    }

    public void TochClose() => OnClose();

    public override void OnClose()
    {
        // Runs on every way of closing, including the early exit in GetInfo.
        InventoryUI.CoverEffects(false);
        base.OnClose();
    }
}
