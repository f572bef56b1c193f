using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>What each perk changes in a match for the player who owns it.</summary>
public class PerkEffectTests() : OpenGroundFixture(EGameModeType.MODETYPE_TEAMSLAYER)
{
    /// <summary>Starts a new life of both players, who own this perk and nothing else.</summary>
    static void Give(Perk? perk)
    {
        foreach (var player in new[] { Own, Other })
        {
            player.Status.Set(new KX_GAMEROOM_USERINFO
            {
                add_type = perk == Perk.AllLoadouts,
                pickup_weapon = perk == Perk.WeaponPickUp,
                change_speed = perk == Perk.QuickDraw,
                prevent_teamkill = perk == Perk.BlastGuard,
                point_x2 = perk == Perk.DoublePoints,
                double_up = perk == Perk.DoubleSp,
                prevent_deathpenalty = perk == Perk.NoDeathPenalty,
            });
            player.Status.Init();
        }
    }

    [Theory]
    [InlineData(Perk.AllLoadouts)]
    [InlineData(Perk.WeaponPickUp)]
    [InlineData(Perk.QuickDraw)]
    [InlineData(Perk.BlastGuard)]
    public void A_perk_helps_during_the_match(Perk perk)
    {
        // A higher value is better for the owner.
        Func<double> measure = perk switch
        {
            Perk.AllLoadouts => SelectLastLoadout,
            Perk.WeaponPickUp => CountWeaponsToTake,
            Perk.QuickDraw => () => -SecondsToDraw(),
            _ => () => -CountTeamMatesHurt(),
        };
        Give(null);
        var before = measure();
        Give(perk);
        var after = measure();
        Assert.True(after > before, $"{before} without the perk, {after} with it");
    }

    static double SelectLastLoadout()
    {
        Own.Inven!.WeaponUI!.OnClick_ChangeWeaponSet(LoadoutRules.MaxCount - 1);
        return (double)Own.Inven.m_currentType;
    }

    double CountWeaponsToTake()
    {
        PutOther(0.5f);
        Other.Status.Current.HP = 0;
        Host.Step();
        return Own.m_InGameUI!.pickupBtn.Active ? 1 : 0;
    }

    double SecondsToDraw()
    {
        Draw(KeyEvent.Weapon1);
        var start = Clock.Now;
        SendFromMatch(NG_GAME_PROTOCOL_INPUT_ACK, OwnId, (int)KeyEvent.Weapon2, true, false);
        Host.RunUntil(() => Own.Inven!.CurrentWeapon == Own.Inven.Weapons[MatchSlot.Secondary], seconds: 5);
        return Clock.Now - start;
    }

    double CountTeamMatesHurt()
    {
        Other.PlayData.TeamFlag = Own.GetTeamFlag();
        return Blast("M67_Grenade", new Vector3(0, 0.04f, 8)).Count;
    }

    /// <summary>
    /// The kill earns 10 points, the place 8, and the death costs 3. With 30 for playing, that makes 45. The SP are 1.5
    /// x 15 rounded down, and 50 for playing. <see cref="Perk.DoubleSp"/> also adds 30 percent to the points.
    /// </summary>
    [Theory]
    [InlineData(null, 45, 72)]
    [InlineData(Perk.NoDeathPenalty, 48, 77)]
    [InlineData(Perk.DoublePoints, 90, 72)]
    [InlineData(Perk.DoubleSp, 58, 144)]
    public void A_perk_increases_the_reward(Perk? perk, int points, int sp)
    {
        Give(perk);
        SendDeath(OwnId, OtherId, killsOfKiller: 1);
        SendDeath(OtherId, OwnId, killsOfKiller: 1);
        SendFromLobby(KX_GAMEEND_ACK);
        EndWithoutBonus();
        Host.Run(2);
        Assert.Equal((points, sp), (Own.PlayData.RewardPoint, Own.PlayData.RewardSP));
    }
}
