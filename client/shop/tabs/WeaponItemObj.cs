namespace Ironveil.Client;

/// <summary>The card of a weapon.</summary>
public sealed class WeaponItemObj : ShopRow<WeaponShopItem>
{
    WeaponShopUI Tab => Owner.GetAbove<WeaponShopUI>()!;

    public override void SetData()
    {
        base.SetData();
        ShowSelected(Tab.SelectedWeapon == item.itemCode);
    }

    public void OnClick_Select() => Tab.SelectItem(item.itemCode);

    /// <param name="isExist">Whether the player already owns the item.</param>
    public void Onclick_Buy(bool isExist)
    {
        OnClick_Select();
        Popup_Info.Open().SetData(item, isExist);
    }
}
