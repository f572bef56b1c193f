using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>What each outfit item, emblem and title changes for the player who wears it.</summary>
public class WornEffectTests() : PracticeFixture
{
    static readonly HitBox.Part[] Parts = [HitBox.Part.Head, HitBox.Part.Body, HitBox.Part.Leg];

    const int RifleDamage = 105;

    readonly Catalogue catalogue = new();

    /// <param name="Speed">In metres per second.</param>
    /// <param name="Points">The points for a match that is worth 1000 without bonuses.</param>
    /// <param name="Damage">The damage of a rifle to head, body and legs.</param>
    readonly record struct Figures(float Speed, int Points, int[] Damage);

    /// <summary>The tables contain the numbers that the shop and the inventory show.</summary>
    [Fact]
    public void Everything_has_the_effect_that_the_shop_shows()
    {
        // Runs north through an open area.
        Own.SetPosition(new Vector3(-11.8f, 0, -26.4f), Vector3.Zero);
        View.RotateValue(0, 0);
        Player.Press(Key.W);
        Host.Run(1);
        var nothing = Measure(new KX_GAMEROOM_USERINFO());
        foreach (var row in Table.Read("Equipitems"))
        {
            var worn = new Account { Characters = [new OwnedCharacter()] };
            worn.Items.Add(new Item { Serial = 1, Code = row["ITEMCODE"] });
            worn.Characters[0].Worn[0] = 1;
            Check(row, worn, new() { character_equip_itemcode = [row.Int("CID")] });
        }

        foreach (var row in Table.Read("EmblemList"))
        {
            Check(row, new Account { Emblem = row.Int("ID") }, new() { emblem_id = row.Int("ID") });
            CheckGoal(row);
        }

        foreach (var row in Table.Read("TitleList"))
        {
            Check(row, new Account { Title = row.Int("ID") }, new() { title_id = row.Int("ID") });
            CheckGoal(row);
        }

        void Check(TableRow row, Account account, KX_GAMEROOM_USERINFO sent)
        {
            const float usualSpeed = 7;
            string[] columns = ["PROTECT_HEAD_2", "PROTECT_UPPERBODY_2", "PROTECT_LEGS_2"];
            var shares = Array.ConvertAll(columns, column => 1 - row.Float(column) / 100);
            var points = row.Int("ADD_POINT_2");
            var speed = row.Float("SPEED");
            Assert.True(speed != 0 || points != 0 || shares.Any(share => share < 1), row["NAME"] + " has no effect");

            var figures = Measure(sent);
            Assert.Equal((row["NAME"], 1000 + 10 * points), (row["NAME"], figures.Points));
            Assert.Equal(nothing.Speed * (usualSpeed + speed) / usualSpeed, figures.Speed, 0.01f);
            // Damage is rounded down.
            for (var i = 0; i < Parts.Length; i++)
                Assert.InRange(figures.Damage[i] - nothing.Damage[i] * shares[i], -1, 1);

            // Bots do as much damage, and the server pays as many points.
            var bonus = catalogue.BonusOf(account);
            Assert.Equal(figures.Damage, DamageWith(bonus.Armour));
            Assert.Equal(points, bonus.Points);
        }
    }

    /// <summary>The text of an emblem or a title says how often its owner has done something.</summary>
    static void CheckGoal(TableRow row)
    {
        var goal = row.Int("GOAL", ifEmpty: 1);
        if (goal > 1)
            PromisedNumbers.AssertIn(row.Int("INFORMATION"), goal);
    }

    Figures Measure(KX_GAMEROOM_USERINFO member)
    {
        Own.Status.Set(member);
        Own.Status.Init();
        const double seconds = 0.1;
        var start = Place;
        Host.Run(seconds);
        var speed = Vector3.Distance(start, Place) / (float)seconds;
        Own.SetPosition(start);
        var points = new MatchReward(1000, Sp: 0).WithBonus(Own.Status.Current.PointBonus, spPercent: 0).Points;
        var damage = Array.ConvertAll(Parts, part => new HitBox { Part_ = part, Owner = Own }
            .CalculateDamage(RifleDamage, Weapon.Group.Rifle));
        return new(speed, points, damage);
    }

    static int[] DamageWith(Armour armour) =>
        Array.ConvertAll(Parts, part => HitRules.Damage(WeaponGroups.Rifle, RifleDamage, part, armour));
}
