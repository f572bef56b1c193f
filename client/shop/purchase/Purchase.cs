using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

/// <summary>Sends purchase requests and shows their results.</summary>
public static class Purchase
{
    /// <summary>The result of a successful purchase.</summary>
    public const sbyte Done = 1;

    /// <summary>Buys a weapon or an outfit item.</summary>
    public static void BuyArms(ShopItem item, int option)
    {
        const ushort unused = 0;
        GameNet.TCP?.Send(item.isCash ? KX_BUYCASHITEM_REQ : KX_BUYARMS_REQ, p =>
        {
            p.Write(item.OptionId(option));
            p.Write(unused);
        });
    }

    /// <summary>Buys a consumable or a package.</summary>
    public static void BuyConsumable(ShopItem item, int option) =>
        GameNet.TCP?.Send(item.isCash ? KX_BUYDIRECTUSECASHITEM_REQ : KX_BUYSPITEM_REQ,
            p => p.Write(item.OptionId(option)));

    public static void BuyCoins(eCashItemType kind, int packId) => GameNet.TCP?.Send(KX_BUY_COIN_REQ, p =>
    {
        p.Write((int)kind);
        p.Write(packId);
    });

    /// <summary>
    /// Shows the result of a purchase. A success is not reported while another message is open or more purchases
    /// follow.
    /// </summary>
    public static void ShowResult(sbyte result)
    {
        var screens = UIManager.instance;
        if (result != Done)
        {
            var text = $"{UIBase.GetLanguageText(Texts.NotBought)}\n{UIBase.GetLanguageText(ReasonOf(result))}";
            screens.OpenTextUI(UIBase.GetLanguageText(Texts.Purchase), text);
            return;
        }

        var areMoreComing = screens.GetOpen<Popup_PurchaseAll>() is { isDelay: true };
        if (!screens.IsOpen<TextUI>() && !areMoreComing)
            screens.OpenTextUI(Texts.Purchase, Texts.ThanksForBuying);
    }

    /// <summary>The text for the reason why something wasn't bought.</summary>
    static int ReasonOf(sbyte result)
    {
        const int owned = 1168, noSuchItem = 1169, tooLittleSp = 1170, tooLittleCash = 1171, rankTooLow = 1172;
        const int inventoryFull = 1173, soldOut = 1174, notForSale = 1175, ownsMaximum = 1176, wrongCharacter = 1177;
        const int shopClosed = 1178, tryLater = 1179;
        return result switch
        {
            2 => owned,
            -1 => noSuchItem,
            -2 => tooLittleSp,
            -3 => tooLittleCash,
            -4 => rankTooLow,
            -6 => inventoryFull,
            -7 => soldOut,
            -8 => notForSale,
            -9 => ownsMaximum,
            -11 => wrongCharacter,
            -98 => shopClosed,
            _ => tryLater,
        };
    }
}
