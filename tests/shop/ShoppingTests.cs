/*
 * Signs a client in to a local server, buys each option in the shop's tabs, draws from the capsule
 * machines and then compares the client's data with the server's account. The account is prepared
 * through OnServer before the sign-in; after that the test works through the client's own screens.
 * PlayUntil separates the steps, because an answer has to arrive before the next click makes
 * sense. BuyAll and DrawEleven each leave their popups closed, so that the next purchase or draw
 * starts from the plain shop.
 */
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The real client in the shop of the local server.</summary>
public class ShoppingTests : NetFixture
{
    readonly LocalServer server;

    /// <summary>
    /// The fixed seed repeats the same random numbers in each run, so a failure can be reproduced.
    /// </summary>
    public ShoppingTests() =>
        server = new LocalServer(Options(Data) with { ComputerPlayers = 0, Random = new Random(3) });

    static UIManager Screens => UIManager.instance;

    static LobbyShopUI Shop => Screens.GetUI<LobbyShopUI>(true)!;

    [Fact]
    public void After_buying_everything_client_and_server_agree()
    {
        Account account = null!;
        // The callback fills the captured account, which is read again for the comparison at the
        // end.
        OnServer(server, () =>
        {
            account = server.Accounts.FindOrCreate("neo");
            server.Accounts.Rename(account, "Neo");
            // AssertBought accepts no refusal, so these balances must cover the sum of all
            // purchases below.
            account.Sp = 5_000_000;
            account.Cash = 500_000;
            account.Rank = 20;
            account.TutorialStage = (int)Tutorial_Type.End_AllTutorial;
            server.Transactions.Give(account, new Goods(GoodsKind.SpCapsuleCoins, 100));
        });
        CSVManager.instance.ReadAllCsv();
        DemandExactReading();
        Title.Initialize();
        SignIn("neo");
        PlayUntil(() => Screens.IsOpen<Lobby_MainUI>() && User.id != 0 && !Screens.IsWaiting);
        Screens.GetUI<LobbyTopUI>(false)!.OnClick_Shop();
        PlayUntil(() => Shop is { cLoadDataDone: true, wLoadDataDone: true });

        // Everything except the character and the weapons that a new player has.
        var characters = Shop.CharacterShop.originItemList.Where(character => character.itemName != "DELTA");
        // This query is lazy. It runs at ToArray in BuyAll, after the characters have been bought,
        // and so leaves out the weapons that the client owns at that time.
        var weapons = Shop.WeaponShop.originItemList.Where(weapon =>
            User.kx_item.Values.All(owned => owned.itemcode != weapon.itemCode));
        BuyAll(eShopType.Character, characters, (details, item) => details.SetData(item, _isExist: false));
        BuyAll(eShopType.Weapon, weapons, (details, item) => details.SetData(item, _isExist: false));
        BuyAll(eShopType.Item, Shop.ItemShop.itemList, (details, item) => details.SetData(item, _isDiscount: false));
        BuyAll(eShopType.Money, Shop.CashShop.itemList, (details, item) => details.SetData(item, _isDiscount: false));
        Shop.Choose(eShopType.Capsule);
        foreach (var machine in Shop.CapsuleShop.dCapsuleInfo.Keys.ToArray())
            DrawEleven(Shop.CapsuleShop, machine);

        // The answer to this request comes after everything else that the server has sent, and sets the client's cash.
        var cashBefore = User.cash;
        // No balance is negative, so -1 shows that the answer is still missing. The comparison
        // uses cashBefore, the sum that the client itself had reached, because the answer would
        // hide a mistake in it.
        User.cash = -1;
        Shop.CheckBalance();
        PlayUntil(() => User.cash >= 0);
        // Taken once, so that the days left of all items are counted from the same moment.
        var now = server.Loop.Now;
        AssertParts.Equal((account.Sp, account.Cash, account[GoodsKind.SpCapsuleCoins],
            account[GoodsKind.CashCapsuleCoins]), (User.salary, cashBefore, (int)User.sp_coin, (int)User.cash_coin));
        // Characters must also have the same order. Items and consumables are sorted on both
        // sides, so their order doesn't matter.
        Assert.Equal(account.Characters.Select(c => (c.Serial, c.Army)),
            User.kx_character.Select(c => (c.ig_usn, (int)c.army)));
        Assert.Equal(account.Items.Select(i => (i.Serial, i.Code, i.DaysLeft(now))).Order(),
            User.kx_item.Values.Select(i => (i.iasn, i.itemcode, (int)i.timeleft)).Order());
        Assert.Equal(account.Consumables.Select(c => (c.Code, c.Count, c.DaysLeft(now))).Order(),
            User.kx_webitem.Values.Select(c => (c.item_code, (int)c.item_count, (int)c.item_timeleft)).Order());
        // The item tab also sells the two month packages.
        Assert.True(Screens.GetUI<Lobby_MainUI>(false) is { IsGeneralPKG: true, IsPrivatePKG: true });
        // D6 pads the number with zeros: account 42 would have the ID IV-000042.
        Assert.Equal($"IV-{account.Number:D6}", Screens.GetUI<Lobby_MainUI>(false)!.WebShopID!.Value);
    }

    protected override void WaitForServer() => OnServer(server, () => { });

    /// <summary>Buys each option of each item.</summary>
    /// <param name="show">Shows an item in the popup with its details.</param>
    void BuyAll<T>(eShopType tab, IEnumerable<T> items, Action<Popup_Info, T> show) where T : ShopItem
    {
        Shop.Choose(tab);
        // The copy fixes what is bought before the first purchase changes the client's data.
        foreach (var item in items.ToArray())
        {
            // An item with three IDs is bought three times, as options 0, 1 and 2. Each purchase
            // needs a new popup, since a successful one closes it.
            for (var option = 0; option < item.itemIDs.Count; option++)
            {
                var details = Popup_Info.Open();
                show(details, item);
                details.OnClick_PeriodBuy(option);
                AssertBought(item.itemName);
                Assert.False(details.Owner.IsShown);
            }
        }
    }

    /// <summary>
    /// Waits for the message after a purchase and accepts either of two texts; with any other, the
    /// test fails and names the item and the text. Closing the message matters, or the next call
    /// would find it and take it for its own.
    /// </summary>
    void AssertBought(string item)
    {
        const int coinsAdded = 1181;
        PlayUntil(() => Screens.IsOpen<TextUI>() && !Screens.IsWaiting);
        var message = Screens.GetOpen<TextUI>()!;
        var text = message.text.Value;
        var isBought = text == TLanguageManager.GetText(Texts.ThanksForBuying)
            || text == TLanguageManager.GetText(coinsAdded);
        Assert.True(isBought, $"{item}: {text}");
        message.OnClose();
    }

    /// <summary>Draws once with the wheel, and then a series of ten.</summary>
    void DrawEleven(CapsuleShopUI tab, ushort machine)
    {
        Host.Run(1);
        tab.Choose(machine);
        Host.Run(1);
        tab.OnClick_Draw(isShake: false);
        // Eleven results: the first comes from the wheel, and closing it starts the series, whose
        // ten results are i = 1 to 10. Each one must be closed before the next is awaited.
        for (var i = 0; i <= 10; i++)
        {
            PlayUntil(() => tab.resultPopUp.IsShown);
            Assert.NotNull(tab.resultWeaponImg.picture.Sprite);
            tab.OnClick_ResultPopUP();
            if (i == 0)
                tab.OnClick_Draw10Time();
        }
    }

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
