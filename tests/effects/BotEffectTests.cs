using System.Numerics;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Items protect their owner from bots as they do from players.</summary>
public class BotEffectTests : EngineFixture
{
    static readonly HitBox.Part[] Parts = [HitBox.Part.Head, HitBox.Part.Arm, HitBox.Part.Leg, HitBox.Part.Body];

    /// <summary>Without anything, and with a helmet, plates and boots. Their protection is in percent.</summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(22, 26, 12, "B002", "B008", "B027")]
    public void Armour_reduces_the_damage_by_bots(float head, float upper, float legs, params string[] worn)
    {
        using var arena = new BotArena(Data, seed: 4);
        var match = Start(arena, EGameModeType.MODETYPE_SINGLE);
        // A weak bot would hardly ever hit the head.
        var shooter = match.Players.Where(f => match.MainWeapon(f) is { Group: WeaponGroups.Rifle })
            .MaxBy(f => Skill.Of(f.Player.Account).Level)!;
        var target = match.Players.First(f => f != shooter);
        var account = target.Player.Account;
        account.Emblem = account.Title = 0;
        account.Character!.Worn = new int[OwnedCharacter.OutfitSlotCount];
        for (var i = 0; i < worn.Length; i++)
        {
            account.Items.Add(new Item { Serial = account.NextSerial(), Code = worn[i] });
            account.Character.Worn[i] = account.LastSerial;
        }

        var rifle = match.MainWeapon(shooter)!;
        var armour = new Armour(head, upper, legs);
        var expected = Parts.Select(part => HitRules.Damage(rifle.Group, rifle.Damage, part, armour))
            .Distinct().Order().ToArray();
        var seen = new SortedSet<int>();
        arena.RunWhile(() =>
        {
            // At first, the target has fewer hit points.
            const int maxDamage = 1000;
            var damage = short.MaxValue - target.HitPoints;
            if (damage is > 0 and < maxDamage)
                seen.Add(damage);

            foreach (var fighter in match.Players)
                fighter.HitPoints = fighter == shooter || fighter == target ? short.MaxValue : 0;

            target.Position = shooter.Position + new Vector3(0, 0, 3);
            return seen.Count < expected.Length && match.IsRunning;
        });
        Assert.Equal(expected, seen);
    }

    /// <summary>
    /// Other players' clients use the same rule for their grenades. <see cref="PerkEffectTests"/> checks that.
    /// </summary>
    [Fact]
    public void Blast_guard_protects_from_grenades_of_team_mates()
    {
        using var arena = new BotArena(Data, seed: 4);
        var match = Start(arena, EGameModeType.MODETYPE_TEAMSLAYER);
        var thrower = match.Players.First();
        var mate = match.Players.First(f => f != thrower && f.Team == thrower.Team);
        Assert.True(DamageOfGrenade() > 0);
        mate.Player.Account.Consumables.Add(new Consumable { Code = (int)Perk.BlastGuard, Count = 1 });
        Assert.Equal(0, DamageOfGrenade());

        // The grenade lands at the feet of the team mate, who doesn't move.
        int DamageOfGrenade()
        {
            Vector3? place = null;
            var left = Fighter.FullHealth;
            arena.RunWhile(() =>
            {
                left = Math.Min(left, mate.HitPoints);
                foreach (var fighter in match.Players)
                    fighter.HitPoints = fighter == mate ? Fighter.FullHealth : 0;

                if (place is null && !match.IsProtected(mate))
                {
                    place = mate.Position;
                    match.Grenades.Throw(thrower, GrenadeRules.Frag, place!.Value + Vector3.UnitY, velocity: default);
                }

                mate.Position = place ?? mate.Position;
                return place is null || match.Grenades.Flying.Count > 0;
            });
            return Fighter.FullHealth - left;
        }
    }

    static Match Start(BotArena arena, EGameModeType mode)
    {
        var match = arena.Start(mode, (byte)MAP_INDEX.MAP_REPAIRCENTER, size: 8, goal: 200);
        // The bots appear with the first tick.
        arena.RunWhile(() => match.Bots.Count == 0);
        return match;
    }
}
