using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>
/// Plays match after match with the real client, as a player who starts without money and never hits anybody.
/// </summary>
public class WearTests() : SignedInFixture(computerPlayers: 12)
{
    const int Matches = 30;

    /// <summary>The slots of weapons that matches wear out.</summary>
    static readonly int[] GunSlots = [LoadoutRules.Primary, LoadoutRules.Secondary];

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
            PlayMatch();
            AssertAgreed();
            // The client empties the slot of a broken gun.
            foreach (var slot in GunSlots.Where(slot => User.kx_ware[0].iware[slot] == 0))
            {
                RepairAndEquip(carried[slot]);
                repairs++;
            }

            Assert.Equal(carried, FromServer(() => Account.Loadouts[0].Slots.ToArray()));
        }

        // Each gun lasts for 10 matches. The first match earns an emblem.
        const int firstMatchEmblem = 1;
        Assert.Equal(Matches / 10 * GunSlots.Length, repairs);
        Assert.Contains(User.kx_emblem, emblem => emblem.define_id == firstMatchEmblem);
    }

    void PlayMatch()
    {
        // A team mode, where players use their own guns. The lowest places in survival don't earn enough to repair
        // them.
        JoinTeamMatch();
        Hurry(secondsPerFrame: 3, Screens.IsOpen<ResultUI>);
        Screens.GetUI<ResultUI>(false)!.OnClick_Exit();
        PlayUntil(() => IsInLobby);
        Settle();
    }

    void RepairAndEquip(int serial)
    {
        const int weaponMenu = 0;
        Screens.Open<InventoryUI>();
        Inventory.OpenMenu(weaponMenu);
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
