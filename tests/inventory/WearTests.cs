using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>
/// Plays match after match with the real client, as a player who starts without money and never hits anybody.
/// </summary>
public class WearTests() : SignedInFixture(computerPlayers: 12)
{
    const int Matches = 30;

    static readonly int[] Guns = [LoadoutRules.Primary, LoadoutRules.Secondary];

    static bool IsInLobby => Screens.IsOpen<Lobby_MainUI>() && !Screens.IsOpen<LoadingUI>()
        && UserInfo.instance.myStats.gameRoomData.room_id == 0;

    [Fact]
    public void A_player_can_always_continue_and_repair_broken_weapons()
    {
        OnServer(() => Server.Transactions.Pay(Account, Goods.Sp(Account.Sp), Goods.Cash(Account.Cash)));
        Enter();
        var carried = User.kx_ware[0].iware.ToArray();
        var repairs = 0;
        for (var i = 0; i < Matches; i++)
        {
            PlayOne();
            AssertAgreed();
            foreach (var slot in Guns.Where(slot => User.kx_ware[0].iware[slot] == 0))
            {
                PutBack(carried[slot]);
                repairs++;
            }

            Assert.Equal(carried, FromServer(() => Account.Loadouts[0].Slots.ToArray()));
        }

        Assert.Equal(Matches / 10 * Guns.Length, repairs);
        Assert.Contains(User.kx_emblem, emblem => emblem.define_id == 1);
    }

    void PlayOne()
    {
        // A team mode, where players use their own guns. The lowest places in survival don't earn enough to repair
        // them.
        JoinTeamMatch();
        Hurry(3, Screens.IsOpen<ResultUI>);
        Screens.GetUI<ResultUI>(false)!.OnClick_Exit();
        Hurry(0, () => IsInLobby);
        Settle();
    }

    void PutBack(int serial)
    {
        Screens.Open<InventoryUI>();
        Inventory.OpenMenu(0);
        Host.Run(0.1);
        var row = Inventory.Rows.Single(r => r.iasn == serial);
        row.TouchRepair();
        Screens.GetOpen<InventoryRepairPopup>()!.TouchOK();
        Settle();
        row.TouchItem();
        Inventory.OnClose();
        Screens.CloseIfOpen(eUItype.TextUI);
        Settle();
    }
}
