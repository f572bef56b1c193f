namespace Ironveil.Client;

/// <summary>Shows the coins that a dismantled item has become.</summary>
public sealed class Popup_Result_DecompositionUI : UIBase
{
    const int CapsuleCoinsText = 2659, SupplyCoinsText = 2660;

    public Text Title = null!;
    public Image Image = null!;
    public Text Info = null!;

    [NotStored] public bool isWeapon;

    /// <param name="args">Whether it was a weapon.</param>
    public override void OnOpen(object[] args)
    {
        base.OnOpen(args);
        InventoryUI.CoverEffects(true);
        isWeapon = args is [true, ..];
        Image.Sprite = GetShopImage("Item", isWeapon ? "SP CAPSULE COIN X10" : "SUPPLY BOX COIN X10", true);
        Title.Value = GetLanguageText(InventoryTexts.Dismantling(isWeapon));
        Info.Value = GetLanguageText(isWeapon ? CapsuleCoinsText : SupplyCoinsText);
    }

    public override void OnClose()
    {
        InventoryUI.CoverEffects(false);
        base.OnClose();
    }
}
