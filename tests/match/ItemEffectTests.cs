using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Everything that the shop sells and the game awards has an effect, against players and bots alike.</summary>
public class ItemEffectTests : MatchFixture
{
    static readonly HitBox.Part[] Parts = [HitBox.Part.Head, HitBox.Part.Arm, HitBox.Part.Leg, HitBox.Part.Body];

    /// <summary>
    /// Each outfit item, emblem and title changes the player's speed, the experience or the damage of hits. The server
    /// calculates the same values, which it uses for rewards and for hits by bots.
    /// </summary>
    [Fact]
    public void Whatever_a_player_wears_has_an_effect()
    {
        CSVManager.instance.ReadAllCsv();
        var catalogue = new Catalogue();
        var man = PoolingManager.Character.Create("Man", search: true)!;
        var nothing = Measure(new KX_GAMEROOM_USERINFO());
        Assert.Equal((84, 31, 26, 57), nothing.Damage);
        foreach (var row in Table.Read("Equipitems"))
        {
            var worn = new Account { Characters = [new OwnedCharacter()] };
            worn.Items.Add(new Item { Serial = 1, Code = row["ITEMCODE"] });
            worn.Characters[0].Worn[0] = 1;
            Check(row["NAME"], worn, new KX_GAMEROOM_USERINFO { character_equip_itemcode = [row.Int("CID")] });
        }

        foreach (var row in Table.Read("EmblemList"))
            Check(row["NAME"], new Account { Emblem = row.Int("ID") }, new() { emblem_id = row.Int("ID") });

        foreach (var row in Table.Read("TitleList"))
            Check(row["NAME"], new Account { Title = row.Int("ID") }, new() { title_id = row.Int("ID") });

        void Check(string name, Account account, KX_GAMEROOM_USERINFO sent)
        {
            var effect = Measure(sent);
            Assert.True(effect != nothing, name + " has no effect");
            var bonus = catalogue.BonusOf(account);
            Assert.Equal((name, effect.Armour, effect.Points), (name, bonus.Armour, bonus.Points));
        }

        (float Speed, float Points, Armour Armour, (int, int, int, int) Damage) Measure(KX_GAMEROOM_USERINFO member)
        {
            man.Status.Set(member);
            man.Status.Init();
            var now = man.Status.Current;
            const int rifle = 105;
            var damage = Parts.Select(p => new HitBox { Part_ = p, Owner = man }.CalculateDamage(rifle)).ToArray();
            return (now.MoveSpeed, now.AddPoint, now.Armour, (damage[0], damage[1], damage[2], damage[3]));
        }
    }

    /// <summary>
    /// What players can buy or draw is a perk (see PerkEffectTests), a booster (see SurvivalRulesTests), an upgrade kit,
    /// a package, or something that the inventory or a repair uses up.
    /// </summary>
    [Fact]
    public void No_consumable_is_sold_that_nothing_uses()
    {
        int[] used =
        [
            .. Enum.GetValues<Perk>().Select(perk => (int)perk),
            .. Enum.GetValues<SurvivalRules.Booster>().Select(booster => (int)booster),
            .. Enum.GetValues<weaponType>().Select(kind => (int)ItemRules.KitFor(kind)),
            .. Table.Read("Server/Contents").Select(row => row.Int("CID")),
            ItemRules.PrivatePackage, ItemRules.GeneralPackage,
            (int)ItemRules.NameChange, (int)ItemRules.NameColour, (int)ItemRules.RepairCoupon,
        ];
        var sold = new Offers().All.Where(o => o.IsForSale).SelectMany(o => o.Goods)
            .Concat(CapsuleMachine.ReadAll().SelectMany(machine => machine.Prizes).Select(prize => prize.Goods))
            .Where(goods => goods.Kind == GoodsKind.Consumable)
            .Select(goods => goods.Id)
            .ToHashSet();
        Assert.NotEmpty(sold);
        Assert.Empty(sold.Except(used));
    }

    /// <summary>A bot shoots at a target, which first wears nothing and then has armour for each part of the body.</summary>
    [Theory]
    [InlineData("B002", 22, 0, 0)]
    [InlineData("B008", 0, 26, 0)]
    [InlineData("B027", 0, 0, 12)]
    public void Armour_reduces_the_damage_by_bots(string item, float head, float upper, float legs)
    {
        using var arena = new BotArena(Data, seed: 4);
        var match = arena.Start(EGameModeType.MODETYPE_SINGLE, (byte)MAP_INDEX.MAP_REPAIRCENTER, size: 8, goal: 200);
        // The bots appear with the first tick.
        arena.RunWhile(() => match.Bots.Count == 0);
        var shooter = match.Players.First(f => match.MainWeapon(f) is { Group: WeaponGroups.Rifle });
        var target = match.Players.First(f => f != shooter);
        var rifle = match.MainWeapon(shooter)!;
        Wear(null);
        Assert.Subset(DamageOfHits(), DamageWith(default));
        Wear(item);
        Assert.Subset(DamageOfHits(), DamageWith(new Armour(head, upper, legs)));

        void Wear(string? code) => arena.RunWhile(() =>
        {
            var account = target.Player.Account;
            account.Emblem = account.Title = 0;
            account.Character!.Worn = new int[OwnedCharacter.OutfitSlotCount];
            if (code is not null)
            {
                account.Items.Add(new Item { Serial = account.NextSerial(), Code = code });
                account.Character.Worn[0] = account.LastSerial;
            }

            return false;
        });

        HashSet<int> DamageWith(Armour armour) =>
            [.. Parts.Select(part => HitRules.Damage(rifle.Group, rifle.Damage, part, armour))];

        HashSet<int> DamageOfHits()
        {
            const int shots = 350;
            var seen = new HashSet<int>();
            var fired = 0;
            arena.RunWhile(() =>
            {
                seen.Add(short.MaxValue - target.HitPoints);
                fired += shooter.LastShot == match.Loop.Time ? 1 : 0;
                foreach (var fighter in match.Players)
                    fighter.HitPoints = fighter == shooter || fighter == target ? short.MaxValue : 0;

                target.Position = shooter.Position + new Vector3(0, 0, 3);
                return fired < shots && match.IsRunning;
            });
            return seen;
        }
    }
}
