namespace Ironveil.Client;

/// <summary>The card of money, coins or a package.</summary>
public sealed class CashItemObj : ShopRow<CashShopItem>
{
    /// <summary>The code of the weapon in a package. A player who owns it counts as owner of the package.</summary>
    public static string? GetPackageItem(string code) => code switch
    {
        "E2981" => "A6604",
        "E2980" => "A6610",
        "E1363" => "A5787",
        "E1520" => "A5747",
        "E1552" => "A5769",
        "E2134" => "A5264",
        "E1442" => "A5815",
        _ => null,
    };

    public override void SetData()
    {
        base.SetData();
        // It costs real money, so the game can't sell it.
        if (item.isPayMent)
            uiPrice.Value = "";

        if (item.itemType == eCashItemType.CASH)
            HideCoin();
    }

    protected override bool IsOwned() => User.Owns(GetPackageItem(item.itemCode), forGood: true);

    public void Onclick_Buy() => Popup_Info.Open().SetData(item, _isDiscount: false);
}
