namespace Ironveil.Client;

/// <summary>The card of a character or an outfit item.</summary>
public sealed class CharacterItemObj : ShopRow<CharacterShopItem>
{
    CharacterShopUI Tab => Owner.GetAbove<CharacterShopUI>()!;

    public override void SetData()
    {
        base.SetData();
        ShowSelected(Tab.selectedItemList.Contains(item.itemCode) || Tab.SelectedCharacter == item.itemCode);
    }

    protected override bool IsOwned()
    {
        if (!item.IsCharacter)
            return base.IsOwned();

        var army = (ushort)CSVManager.ToInt(ItemLook.Cell(CSVManager.CSVList.CharacterShopList, item.itemCode, "CID"));
        return User.kx_character.Exists(character => character.army == army);
    }

    /// <param name="isBuy">If set, an item that is already worn stays on.</param>
    public void OnClick_Select(bool isBuy) => Tab.SelectItem(item.itemCode, item.IsCharacter, isBuy);

    /// <param name="isExist">Whether the player already owns the item.</param>
    public void Onclick_Buy(bool isExist)
    {
        OnClick_Select(true);
        Popup_Info.Open().SetData(item, isExist);
    }
}
