namespace Ironveil.Client;

/// <summary>Shows the coins received for a dismantled item.</summary>
public sealed class Popup_Result_DecompositionUI : UIBase
{
    const int CapsuleCoinsText = 2659, SupplyCoinsText = 2660;
    const int CapsuleCoinCountText = 5317, SupplyCoinCountText = 5318;

    public Text Title = null!;
    public Image Image = null!;
    public Text Info = null!;

    [NotStored] public bool isWeapon;

    /// <param name="args">Whether it was a weapon, and the number of coins; 0 if the server didn't send it.</param>
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        InventoryUI.CoverEffects(true);
        isWeapon = args is [true, ..];
        Image.Sprite = GetShopImage("Item", isWeapon ? "SP CAPSULE COIN X1" : "SUPPLY BOX COIN X1", true);
        Title.Value = GetLanguageText(InventoryTexts.Dismantling(isWeapon));
        Info.Value = args is [_, int count and > 0, ..]
            ? UIUtil.GetLanguageText(isWeapon ? CapsuleCoinCountText : SupplyCoinCountText, count)
            : GetLanguageText(isWeapon ? CapsuleCoinsText : SupplyCoinsText);
    }

    public override void OnClose()
    {
        InventoryUI.CoverEffects(false);
        base.OnClose();
    }
}
