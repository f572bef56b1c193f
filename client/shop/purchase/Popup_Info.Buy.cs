using static Ironveil.Client.GameServer_Client_PlatformLogin;
using static Ironveil.Client.GameServer_Client_ProtocolList_Expansion;

namespace Ironveil.Client;

// Items that are for sale. An option is one of the durations or sizes in which an item is sold.
public sealed partial class Popup_Info
{
    const int BoosterTimeText = 1159;
    const int TermText = 5668;
    const int NotSoldHereText = 1161;

    // The titles, by kind of item.
    const int CharacterTitle = 1132, CostumeTitle = 1133, WeaponTitle = 1134, ItemTitle = 1135, CoinsTitle = 1106;
    const int SpTitle = 1145, CashTitle = 1146, SurvivalItemTitle = 1183, UpgradeItemTitle = 1184;

    // The captions of the two buttons for an item with two options.
    public Text ui7dBtn = null!;
    public Text ui30dBtn = null!;

    // The captions of the three buttons for an item with three options.
    public Text ui7dBtn2 = null!;
    public Text ui30dBtn2 = null!;
    public Text ui7dBtn3 = null!;

    /// <summary>A cash icon and an SP icon for each of these five buttons, in the same order.</summary>
    public SceneObject[] btnIcons = [];

    /// <summary>Arrows that switch between the options, for items without a button for each option.</summary>
    public SceneObject buyPeriod = null!;

    /// <summary>The arrows for the previous and the next option.</summary>
    public Button[] periodArrows = [];

    /// <summary>The selected option, between the arrows.</summary>
    public Text uiSetPeriod = null!;

    /// <summary>Opens the refund terms. Nothing in the shop has such terms, so it stays hidden.</summary>
    [Unused] public SceneObject withdrawal = null!;

    /// <summary>Whether the player can choose between several options.</summary>
    [NotStored] public bool isPeriod;

    /// <summary>Whether the player already owns the item.</summary>
    [NotStored] public bool isExist;

    /// <summary>Whether the item is an offer of the discount event.</summary>
    [NotStored] public bool isDiscount;

    /// <summary>The index of the previously selected option.</summary>
    [NotStored] public int pre_period;

    /// <summary>The index of the selected option.</summary>
    [NotStored] public int periodIdx;

    /// <summary>The number of options.</summary>
    [NotStored] public int periodCnt;

    // The last displayed entry of each kind.
    [NotStored] public CharacterShopItem? character_info;
    [NotStored] public WeaponShopItem? weapon_info;
    [NotStored] public ItemShopItem? item_info;
    [NotStored] public CashShopItem? cash_info;

    /// <summary>The entry that is displayed now.</summary>
    ShopItem? Offer => curInfoType switch
    {
        InfoType.DurableWeapon or InfoType.NormalWeapon => weapon_info,
        InfoType.Character or InfoType.Equipment => character_info,
        InfoType.Item => item_info,
        InfoType.Coin or InfoType.Package or InfoType.SP or InfoType.CASH => cash_info,
        _ => null,
    };

    public void SetData(CharacterShopItem character, bool _isExist)
    {
        character_info = character;
        isExist = _isExist;
        ShowOffer(character, character.IsCharacter ? InfoType.Character : InfoType.Equipment);
        if (character.IsCharacter)
        {
            ShowHead(CharacterTitle, character.itemName, GetShopImage("Shop_Character", character.itemName, false));
            var army = ItemLook.Cell(CSVManager.CSVList.CharacterShopList, character.itemCode, "CID") ?? "";
            Introduce(army, character.itemInfo);
        }
        else
        {
            ShowHead(CostumeTitle, character.itemName, character.Picture);
            ShowEffects(character.itemCode);
        }
    }

    public void SetData(WeaponShopItem weapon, bool _isExist)
    {
        weapon_info = weapon;
        isExist = _isExist;
        ShowOffer(weapon, InfoType.NormalWeapon);
        ShowHead(WeaponTitle, weapon.itemName, weapon.Picture);
        ShowStats(weapon.itemCode);
        // For grenades that expire, the game doesn't show the number of rounds.
        if (weapon is { itemType: weaponType.ThrowingWeapon, isPeriod: true })
            HideRow(uiBullet);
    }

    public void SetData(ItemShopItem item, bool _isDiscount)
    {
        item_info = item;
        isDiscount = _isDiscount;
        ShowOffer(item, InfoType.Item);
        var title = item.itemType switch
        {
            eItemItemType.Survivor => SurvivalItemTitle,
            eItemItemType.EnchantItem => UpgradeItemTitle,
            eItemItemType.Item => ItemTitle,
            _ => Texts.Package,
        };
        ShowHead(title, item.itemName, item.Picture);
        Describe(item.itemInfo);
        var hasOneOption = item.itemIDs.Count == 1;
        if (item.itemType == eItemItemType.Survivor && hasOneOption && item.BoosterDaysLeft is { } days)
            ShowRow(uiBullet, BoosterTimeText, ItemLook.Term(days));
    }

    public void SetData(CashShopItem item, bool _isDiscount)
    {
        cash_info = item;
        isDiscount = _isDiscount;
        var (kind, title) = item.itemType switch
        {
            eCashItemType.SP => (InfoType.SP, SpTitle),
            eCashItemType.CASH => (InfoType.CASH, CashTitle),
            eCashItemType.Package => (InfoType.Package, Texts.Package),
            eCashItemType.CapsuleCoin or eCashItemType.SupplyCoin => (InfoType.Coin, CoinsTitle),
            _ => (InfoType.None, ItemTitle),
        };
        ShowOffer(item, kind);
        ShowHead(title, item.itemName, item.Picture);
        if (kind is InfoType.SP or InfoType.CASH)
            uiDesc.Value = item.itemName;
        else
            Describe(item.itemInfo);

        // With several options, these kinds always cost cash, whatever the table says. At the moment, none of them has
        // several options.
        if (isPeriod && kind is (InfoType.Package or InfoType.SP or InfoType.CASH))
            uiPrice.Value = Price.WithWord(item.itemPrices[periodIdx], isCash: true);
    }

    /// <summary>Shows what all goods have: rank, price and options.</summary>
    void ShowOffer(ShopItem offer, InfoType kind)
    {
        curInfoType = kind;
        curInfoID = offer.itemCode;
        isBuyInfo = true;
        periodCnt = offer.itemPeriods.Count;
        periodIdx = 0;
        isPeriod = periodCnt > 1 && offer.isPeriod;
        SetUI();
        var needsRank = offer.itemRank > 0;
        ShowRow(uiClass, RankText, needsRank ? Numbers.Whole(offer.itemRank) : GetLanguageText(AnyRankText));
        ShowRow(uiPrice, PriceText, Price.WithWord(offer.itemPrices[periodIdx], offer.isCash));
        if (!isPeriod && offer.itemPeriods[0] > 0)
            ShowRow(uiPeriod, TermText, ItemLook.Term(offer.itemPeriods[0]));

        // An item that the player already owns can't be bought here, so it has no options either.
        if (!isPeriod || isExist)
            return;

        if (periodCnt == 2)
        {
            LabelOptions(offer, firstPair: 0, (ui7dBtn, "7D"), (ui30dBtn, "30D"));
        }
        else if (periodCnt == 3 && offer is (ItemShopItem or CashShopItem))
        {
            LabelOptions(offer, firstPair: 2, (ui7dBtn2, "1"), (ui30dBtn2, "6"), (ui7dBtn3, "12"));
            ShowCoinOfEachOption(offer, firstPair: 2);
        }
        else
        {
            // One button cancels, and the other buys the option that is selected with the arrows.
            ShowButtons(twoBtn);
            buyPeriod.SetActive(true);
            ShowSelectedOption(offer);
        }
    }

    /// <summary>
    /// Writes the price and the size of each option on its button, which <see cref="SetUI"/> has already shown. In the
    /// shop's tables, two options are always 7 and 30 days, and three are always 1, 6 and 12 pieces.
    /// </summary>
    /// <param name="firstPair">The position of the first button's icons, counted in pairs.</param>
    void LabelOptions(ShopItem offer, int firstPair, params (Text Caption, string Size)[] options)
    {
        for (var i = 0; i < options.Length; i++)
        {
            options[i].Caption.Value = $"{Numbers.Grouped(offer.itemPrices[i])} / {options[i].Size}";
            Price.ShowCoin(btnIcons, offer.isCash, firstPair + i);
        }
    }

    /// <summary>
    /// Chooses the icon of each of three options by its own row. At the moment, all options of an item cost the same
    /// kind of money.
    /// </summary>
    void ShowCoinOfEachOption(ShopItem offer, int firstPair)
    {
        var table = offer is ItemShopItem ? CSVManager.CSVList.ItemShopList : CSVManager.CSVList.CashShopList;
        for (var i = 0; i < periodCnt; i++)
        {
            var money = CSVManager.instance.GetStringItem(table, "ITEMID", offer.itemIDs[i], "PRICE_TYPE");
            if (money is "C" or "S")
                Price.ShowCoin(btnIcons, money == "C", firstPair + i);
        }
    }

    /// <param name="idx">The direction; 1 selects the next option.</param>
    public void OnClick_Period(int idx)
    {
        if (Offer is not { } offer || periodIdx + idx < 0 || periodIdx + idx >= periodCnt)
            return;

        pre_period = periodIdx;
        periodIdx += idx;
        ShowSelectedOption(offer);
        // The description of a package contains its size.
        var isPackage = offer is ItemShopItem { itemType: eItemItemType.Package }
            or CashShopItem { itemType: eCashItemType.Package };
        if (isPeriod && isPackage)
            uiDesc.Value = uiDesc.Value.Replace($"{offer.itemPeriods[pre_period]}", $"{offer.itemPeriods[periodIdx]}");
    }

    /// <summary>Shows the size and the price of the selected option.</summary>
    void ShowSelectedOption(ShopItem offer)
    {
        Rows.ShowArrows(periodArrows, periodIdx, periodCnt);
        var size = offer.itemPeriods[periodIdx];
        uiSetPeriod.Value = curInfoType == InfoType.Coin ? size + GetLanguageText(PiecesText) : ItemLook.Term(size);
        uiPrice.Value = Price.WithWord(offer.itemPrices[periodIdx], offer.isCash);
    }

    /// <summary>Buys an option with its own button.</summary>
    public void OnClick_PeriodBuy(int idx)
    {
        periodIdx = idx;
        OnClick_Buy();
    }

    /// <summary>Returns whether the player can pay for it, and tells the player if not.</summary>
    public bool AvailableBuy()
    {
        if (!isBuyInfo || curInfoType == InfoType.CASH || Offer is not { } offer)
            return false;

        return Price.CanPay(offer.itemPrices[periodIdx], offer.isCash);
    }

    public void OnClick_Buy()
    {
        if (IsUnread || !AvailableBuy())
            return;

        if (RequestFor(Offer!) is not { } request)
        {
            Price.Refuse(NotSoldHereText);
            return;
        }

        if (Screens.WaitFor(RequestKind.Purchase))
            request();
    }

    /// <summary>
    /// Returns an action that sends the purchase request; null if the open tab doesn't sell this kind of item. Outside
    /// the shop, only consumables are sold.
    /// </summary>
    Action? RequestFor(ShopItem offer)
    {
        var id = offer.OptionId(periodIdx);
        if (isDiscount)
            return () => GameNet.TCP?.Send(KX_PLATFORM_DISCOUNT_ITEM_BUY_REQ, p => p.Write(id));

        var tab = Screens.GetOpen<LobbyShopUI>()?.curShopType ?? eShopType.Item;
        return (tab, curInfoType) switch
        {
            (eShopType.Character, InfoType.Character) => () => BuyCharacter(id),
            (eShopType.Character, InfoType.Equipment) or (eShopType.Weapon, InfoType.NormalWeapon) =>
                () => Purchase.BuyArms(offer, periodIdx),
            (eShopType.Item, InfoType.Item) or (eShopType.Money, InfoType.Package) =>
                () => Purchase.BuyConsumable(offer, periodIdx),
            (eShopType.Money, InfoType.Coin) => () => Purchase.BuyCoins(cash_info!.itemType, id),
            (eShopType.Money, InfoType.SP) => () => BuySp(id),
            _ => null,
        };
    }

    static void BuyCharacter(int id)
    {
        // The server answers with the outfits of all characters. An inventory below the shop hasn't saved them yet.
        if (Screens.IsOpen<InventoryUI>())
            Loadouts.SaveCharacters();

        GameNet.TCP?.Send(KX_BUYCHARACTER_REQ, p => p.Write(id));
    }

    static void BuySp(int id) => GameNet.TCP?.Send(KX_PLATFORM_BUYDIRECTMONEY_REQ, p =>
    {
        p.Write(MoneyCode.Sp);
        p.Write(id);
    });

    public void OnClick_Withdrawl() => Screens.Open<Popup_Withdrawal>();
}
