using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>What perks and upgraded weapons change for the player who owns them.</summary>
public class PerkEffectTests() : OpenGroundFixture(EGameModeType.MODETYPE_TEAMSLAYER)
{
    /// <summary>The perks that increase the reward, with the points and SP for the same match.</summary>
    static readonly Dictionary<Perk, (int Points, int Sp)> Rewards = new()
    {
        [Perk.NoDeathPenalty] = (48, 77),
        [Perk.DoublePoints] = (90, 72),
        [Perk.DoubleSp] = (58, 144),
    };

    double? usualSecondsToDraw;

    public static TheoryData<Perk?> RewardPerks => [null, .. Rewards.Keys.Select(perk => (Perk?)perk)];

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

    [Fact]
    public void Every_perk_has_an_effect()
    {
        // A figure without and with the perk.
        (Perk Perk, Func<double> Figure, double Without, double With)[] rows =
        [
            (Perk.AllLoadouts, SelectLastLoadout, 0, LoadoutRules.MaxCount - 1),
            (Perk.WeaponPickUp, CountWeaponsToTake, 0, 1),
            (Perk.QuickDraw, SpeedOfDrawing, 1, 2),
            (Perk.BlastGuard, CountTeamMatesHurt, 1, 0),
        ];
        Assert.Equal(Enum.GetValues<Perk>().Order(), rows.Select(row => row.Perk).Concat(Rewards.Keys).Order());
        foreach (var (perk, figure, without, with) in rows)
        {
            Give(null);
            var before = figure();
            Give(perk);
            var after = figure();
            // The time to draw a weapon ends with a frame.
            Assert.Equal((perk, without, with), (perk, Math.Round(before, 0), Math.Round(after, 0)));
        }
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

    /// <summary>How fast the second weapon is drawn, compared with the first call.</summary>
    double SpeedOfDrawing()
    {
        Draw(KeyEvent.Weapon1);
        var start = Clock.Now;
        SendFromMatch(NG_GAME_PROTOCOL_INPUT_ACK, OwnId, (int)KeyEvent.Weapon2, true, false);
        Host.RunUntil(() => Own.Inven!.CurrentWeapon == Own.Inven.Weapons[MatchSlot.Secondary], seconds: 5);
        var seconds = Clock.Now - start;
        usualSecondsToDraw ??= seconds;
        return usualSecondsToDraw.Value / seconds;
    }

    double CountTeamMatesHurt()
    {
        PutOther(10);
        Other.PlayData.TeamFlag = Own.GetTeamFlag();
        return Blast("M67_Grenade", new Vector3(0, 0.04f, 8)).Count;
    }

    /// <summary>
    /// The kill earns 10 points, the place 8, and the death costs 3. With 30 for playing, that makes 45. The SP are 1.5
    /// x 15 rounded down, and 50 for playing. <see cref="Perk.DoubleSp"/> also adds 30 percent to the points.
    /// </summary>
    [Theory]
    [MemberData(nameof(RewardPerks))]
    public void A_perk_increases_the_reward(Perk? perk)
    {
        Give(perk);
        Assert.Equal(perk is null ? (45, 72) : Rewards[perk.Value], RewardOfMatch());
        if (perk is null or Perk.NoDeathPenalty)
            return;

        // The text in the shop promises the same.
        var text = Table.Read("Webitems").First(row => row.Int("CID") == (int)perk).Int("INFORMATION");
        var status = Own.Status.Current;
        PromisedNumbers.AssertIn(text, (int)status.PointBonus);
        if (status.SpBonus > 0)
            PromisedNumbers.AssertIn(text, (int)status.SpBonus);
    }

    /// <summary>
    /// Each level of an upgraded weapon adds 2 percent to the points and the SP. The popup for upgrades shows this, and
    /// the additional rounds.
    /// </summary>
    [Fact]
    public void Every_upgrade_has_an_effect()
    {
        Give(null);
        // A weapon of each class that can be upgraded, its rounds at level 0, and those at the highest level.
        (string Weapon, int Rounds, int RoundsAtTop)[] rows =
        [
            ("KESTREL 7", 30, 40),
            ("HERON 50", 5, 10),
            ("BITTERN 60", 100, 110),
            ("WREN 9", 15, 15),
            ("TERN", 1, 1),
        ];
        var upgradeable = Enum.GetValues<weaponType>().Where(kind => ItemRules.KitFor(kind) > 0);
        var weapons = new Catalogue().Weapons;
        Assert.Equal(upgradeable, rows.Select(row => weapons.First(weapon => weapon.Name == row.Weapon).Class));
        foreach (var (weapon, rounds, roundsAtTop) in rows)
        {
            Assert.Equal((rounds, 0, 0), Hold(weapon, 0));
            for (var level = 1; level < EnchantLook.TopGrade; level++)
                Assert.Equal((2 * level, 2 * level), (Hold(weapon, level).Points, Hold(weapon, level).Sp));

            Assert.Equal((roundsAtTop, 20, 20), Hold(weapon, EnchantLook.TopGrade));
        }

        Hold("KESTREL 7", EnchantLook.TopGrade);
        Assert.Equal((54, 86), RewardOfMatch());
    }

    static (int Rounds, float Points, float Sp) Hold(string weapon, int level)
    {
        Own.Status.Set(new KX_GAMEROOM_USERINFO());
        Own.Status.Init();
        Own.Inven!.Set(weapon, MatchSlot.Primary, (ushort)level);
        var status = Own.Status.Current;
        return (Own.Inven.Weapons[MatchSlot.Primary]!.CurrentMagazine, status.AddPoint, status.AddSP);
    }

    (int Points, int Sp) RewardOfMatch()
    {
        SendDeath(OwnId, OtherId, killsOfKiller: 1);
        SendDeath(OtherId, OwnId, killsOfKiller: 1);
        SendFromLobby(KX_GAMEEND_ACK);
        EndWithoutBonus();
        Host.Run(2);
        return (Own.PlayData.RewardPoint, Own.PlayData.RewardSP);
    }
}
