using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>The real client in the shop of the local server.</summary>
public class ShoppingTests : NetFixture
{
    static UIManager Screens => UIManager.instance;

    static LobbyShopUI Shop => Screens.GetUI<LobbyShopUI>(true)!;

    [Fact]
    public void After_buying_everything_client_and_server_agree()
    {
        using var server = new LocalServer(Options(Data) with { ComputerPlayers = 0, Random = new Random(3) });
        Account account = null!;
        OnServer(server, () =>
        {
            server.Accounts.Rename(account = server.Accounts.FindOrCreate("neo"), "Neo");
            account.Sp = 5_000_000;
            account.Cash = 500_000;
            account.Rank = 20;
            account.TutorialStage = 10;
            server.Transactions.Give(account, new Goods(GoodsKind.SpCapsuleCoins, 100));
        });
        CSVManager.instance.ReadAllCsv();
        DemandExactReading();
        Title.Initialize();
        SignIn("neo");
        PlayUntil(() => Screens.IsOpen<Lobby_MainUI>() && User.id != 0 && !Screens.IsWaiting);
        Screens.GetUI<LobbyTopUI>(false)!.OnClick_Shop();
        PlayUntil(() => Shop is { cLoadDataDone: true, wLoadDataDone: true });

        BuyAll(eShopType.Character, Shop.CharacterShop.originItemList.Where(c => c.itemName != "DELTA"),
            (details, item) => details.SetData(item, false));
        BuyAll(eShopType.Weapon,
            Shop.WeaponShop.originItemList.Where(w => User.kx_item.Values.All(i => i.itemcode != w.itemCode)),
            (details, item) => details.SetData(item, false));
        BuyAll(eShopType.Item, Shop.ItemShop.itemList, (details, item) => details.SetData(item, false));
        BuyAll(eShopType.Money, Shop.CashShop.itemList, (details, item) => details.SetData(item, false));
        Shop.Choose(eShopType.Capsule);
        foreach (var machine in Shop.CapsuleShop.dCapsuleInfo.Keys.ToArray())
            DrawEleven(Shop.CapsuleShop, machine);

        // By then the client has read everything that the server sent before this answer.
        var cash = User.cash;
        User.cash = -1;
        Shop.CheckBalance();
        PlayUntil(() => User.cash >= 0);
        var now = server.Loop.Now;
        AssertParts.Equal((account.Sp, account.Cash, account[GoodsKind.SpCapsuleCoins],
            account[GoodsKind.CashCapsuleCoins]), (User.salary, cash, (int)User.sp_coin, (int)User.cash_coin));
        Assert.Equal(account.Characters.Select(c => (c.Serial, c.Army)),
            User.kx_character.Select(c => (c.ig_usn, (int)c.army)));
        Assert.Equal(account.Items.Select(i => (i.Serial, i.Code, i.DaysLeft(now))).Order(),
            User.kx_item.Values.Select(i => (i.iasn, i.itemcode, (int)i.timeleft)).Order());
        Assert.Equal(account.Consumables.Select(c => (c.Code, c.Count, c.DaysLeft(now))).Order(),
            User.kx_webitem.Values.Select(c => (c.item_code, (int)c.item_count, (int)c.item_timeleft)).Order());
        Assert.True(Screens.GetUI<Lobby_MainUI>(false) is { IsGeneralPKG: true, IsPrivatePKG: true });
        Assert.Equal($"IV-{account.Number:D6}", Screens.GetUI<Lobby_MainUI>(false)!.WebShopID!.Value);
    }

    void BuyAll<T>(eShopType tab, IEnumerable<T> goods, Action<Popup_Info, T> offer) where T : ShopItem
    {
        Shop.Choose(tab);
        foreach (var (item, option) in goods.SelectMany(item => item.itemIDs.Select((_, option) => (item, option)))
            .ToArray())
        {
            var details = Popup_Info.Open();
            offer(details, item);
            details.OnClick_PeriodBuy(option);
            PlayUntil(() => Screens.IsOpen<TextUI>() && !Screens.IsWaiting);
            var message = Screens.GetOpen<TextUI>()!;
            Assert.True(message.text.Value == TLanguageManager.GetText(1166)
                || message.text.Value == TLanguageManager.GetText(1181), $"{item.itemName}: {message.text.Value}");
            Assert.False(details.Owner.IsShown);
            message.OnClose();
        }
    }

    void DrawEleven(CapsuleShopUI tab, ushort machine)
    {
        Host.Run(1);
        tab.Choose(machine);
        Host.Run(1);
        tab.OnClick_Draw(false);
        for (var i = 0; i <= 10; i++)
        {
            PlayUntil(() => tab.resultPopUp.IsShown);
            Assert.NotNull(tab.resultWeaponImg.picture.Sprite);
            tab.OnClick_ResultPopUP();
            if (i == 0)
                tab.OnClick_Draw10Time();
        }
    }
}
