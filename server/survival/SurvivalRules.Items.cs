using System.Numerics;
using Ironveil.Client;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Server;

// The effects of boosters, potions and items. The clients handle speed, ammunition, radar, teleport and a player's
// increased damage.
public sealed partial class SurvivalRules
{
    const int BaseSlots = 4, PotionHealth = 50;

    /// <summary>How long the speed booster lasts, in seconds.</summary>
    const float SpeedBoostTime = 30;

    /// <summary>The radius of the explosion in metres.</summary>
    const float BlastRadius = 45;

    /// <summary>The damage right next to the player who uses it.</summary>
    const float BlastDamage = 140;

    /// <summary>The item booster gives one of these.</summary>
    static readonly SurvivorItemType[] BoosterItems =
        [AttackUp, Shield, SpeedUp, Stealth, Reflex, Stun, Rader, Teleport];

    /// <summary>Durations in seconds, as used by the clients.</summary>
    readonly Dictionary<SurvivorItemType, float> durations = Table.Read("SurvivorBuffInfo")
        .ToDictionary(r => r.Enum<SurvivorItemType>("Type"), r => r.Float("Time"));

    /// <summary>True while reflected damage is applied, which must not be reflected again.</summary>
    bool isReflecting;

    /// <summary>The codes of the boosters.</summary>
    internal enum Booster
    {
        Item = 3000,
        Speed = 3001,
        Potion = 3002,
        Bag = 3003,
        Backpack = 3004,
    }

    bool Owns(Fighter fighter, Booster booster) =>
        fighter.Player.Account.FindConsumable((int)booster) is { } consumable && !consumable.HasExpired(Match.Loop.Now);

    Survivor Equip(Fighter fighter)
    {
        var slots = BaseSlots;
        if (Owns(fighter, Booster.Bag))
            slots += 1;

        if (Owns(fighter, Booster.Backpack))
            slots += 2;

        var survivor = new Survivor(fighter, slots);
        if (Owns(fighter, Booster.Potion))
            survivor.AddItem(Potion);

        if (Owns(fighter, Booster.Item))
            survivor.AddItem(Match.Random.GetItems(BoosterItems, 1)[0]);

        return survivor;
    }

    /// <summary>
    /// Uses a potion, and tells the player and then everybody. Both messages contain uint16 id, int32 code, int32
    /// potions left and int32 hit points. The player's answer starts with an additional int32 result. Returns false if
    /// that isn't possible now.
    /// </summary>
    public bool Drink(Survivor survivor)
    {
        if (survivor is not { Potions: > 0, Fighter: { IsAlive: true, HitPoints: < Fighter.FullHealth } fighter })
            return false;

        survivor.Potions--;
        fighter.HitPoints = Math.Min(fighter.HitPoints + PotionHealth, Fighter.FullHealth);
        Match.RepeatHitPoints(fighter);
        Match.Server.Send([fighter], NG_GAME_PROTOCOL_USE_ITEM_ACK, p =>
        {
            p.Write(0); // result
            Write(p);
        });
        Match.Relay(NG_GAME_PROTOCOL_USE_ITEM_NOTICE, Write);
        return true;

        void Write(Packet packet)
        {
            packet.Write(fighter.Id);
            packet.WriteInts(SurvivorCodes.CodeOf(Potion), survivor.Potions, fighter.HitPoints);
        }
    }

    /// <summary>
    /// The client has already emptied the slot, so the server does the same, even if the player is dead by now. Returns
    /// false if the slot is empty.
    /// </summary>
    public bool Use(Survivor survivor, int slot)
    {
        var item = survivor.Slots.ElementAtOrDefault(slot);
        var fighter = survivor.Fighter;
        if (item == Non)
        {
            AnswerAgain(survivor, slot);
            return false;
        }

        survivor.Slots[slot] = Non;
        SendUsed(fighter, item, isUsed: fighter.IsAlive);
        if (!fighter.IsAlive)
            return true;

        survivor.LastUse = (slot, item, Match.Loop.Time);
        StartBuff(survivor, item, durations.GetValueOrDefault(item), slot);
        if (item == Nuclear)
        {
            var life = fighter.Life;
            Match.Loop.After(TimeSpan.FromSeconds(durations[item]), () => ExplodeNuclearBomb(fighter, life));
        }

        if (item == Changesafezone && fighter.Position is { } place)
        {
            Zone.MoveTo(place);
            SendZone();
        }

        return true;
    }

    void SendUsed(Fighter fighter, SurvivorItemType item, bool isUsed) =>
        Match.Server.Send([fighter], NG_GAME_PROTOCOL_USE_SKILL_ACK, p =>
        {
            p.Write(isUsed ? 0 : 1); // result
            p.Write(fighter.Id);
            p.Write(SurvivorCodes.CodeOf(item));
            p.Write(0f); // time, which the client ignores
        });

    /// <summary>A client never uses an empty slot, but repeats a request if it has missed the answer.</summary>
    void AnswerAgain(Survivor survivor, int slot)
    {
        const double maxAge = 5;
        var (usedSlot, item, time) = survivor.LastUse;
        if (usedSlot != slot || Match.Loop.Time - time > maxAge)
            return;

        SendUsed(survivor.Fighter, item, isUsed: true);
        SendBuff([survivor.Fighter], survivor, item, durations.GetValueOrDefault(item), slot);
    }

    /// <summary>
    /// Gives a player a buff and tells everybody, also again with the remaining time. But the client of a player who
    /// has used an item repeats its request if it misses this.
    /// </summary>
    /// <param name="slot">The slot of the item; -1 if the buff doesn't come from a slot.</param>
    void StartBuff(Survivor survivor, SurvivorItemType buff, float seconds, int slot = -1)
    {
        survivor.StartBuff(buff, seconds);
        SendBuff(Match.Fighters, survivor, buff, seconds, slot);
        SayAgain(survivor, buff, () => SendBuff(
            Match.Fighters.Where(f => slot < 0 || f != survivor.Fighter), survivor, buff, survivor.TimeLeft(buff), slot));
    }

    /// <summary>Says a few times again that a player has a buff, as long as it lasts.</summary>
    void SayAgain(Survivor survivor, SurvivorItemType buff, Action say) => Match.SayAgain((survivor, buff), () =>
    {
        if (survivor.Has(buff))
            say();
    });

    void SendBuff(IEnumerable<Fighter> to, Survivor survivor, SurvivorItemType buff, float seconds, int slot) =>
        Match.Server.Send(to, NG_GAME_PROTOCOL_USE_SKILL_NOTICE, p =>
        {
            p.Write(survivor.Fighter.Id);
            p.WriteInts(slot, SurvivorCodes.CodeOf(buff));
            p.Write(seconds);
        });

    /// <summary>Walls don't protect from it. Players can only run away or kill its user in time.</summary>
    /// <param name="life">The life in which it was used. The user may have been killed and resurrected since.</param>
    void ExplodeNuclearBomb(Fighter user, Life life)
    {
        var isOut = survivors[user].FinalRank is not null;
        if (!Match.IsRunning || isOut || user.Life != life || user is not { IsAlive: true, Position: { } centre })
            return;

        var hits = Match.Players.Where(f => f != user && f is { IsAlive: true, Position: not null })
            .Select(f => (f.Id,
                Damage: (int)(BlastDamage * (1 - Vector3.Distance(f.Position!.Value, centre) / BlastRadius))))
            .Where(h => h.Damage > 0)
            .ToList();
        Match.Grenades.Blast(user, Grenade.Type.Bomb, hits, GrenadeRules.Frag, "GreatBlast", centre);
        Match.SendDeaths();
        // A client only accepts grenade damage to its own player at close range, in plain sight and outside vehicles.
        // So send the remaining hit points again in a message that it always accepts.
        foreach (var (id, _) in hits.Where(h =>
            Match.Players.Any(f => f.Id == h.Id && f is { IsAlive: true, Player.IsBot: false })))
            Match.Hurt(user, id, damage: 0, GrenadeRules.Frag);
    }

    public override int? HitObject(Fighter attacker, ushort target, int damage) =>
        Match.IsRunning ? Cars.Hit(attacker, target, damage) : null;

    /// <summary>A knife leaves the player without a main gun.</summary>
    public override void TookWeapon(Fighter fighter, string weapon)
    {
        if (SurvivorOf(fighter) is not { } survivor)
            return;

        var gun = Match.Server.Server.Catalogue.Weapons
            .FirstOrDefault(w => w.Name == weapon && w.Slot is MatchSlot.Primary or MatchSlot.Secondary);
        survivor.Guns[MatchSlot.Primary] = (gun, 0);
    }

    public override void Fired(Fighter shooter) => SurvivorOf(shooter)?.EndBuff(Stealth);

    /// <summary>Buffs don't reduce damage that players do to themselves, for example by drowning.</summary>
    public override int AdjustDamage(Fighter attacker, Fighter target, int damage, string weapon)
    {
        if (attacker == target)
            return damage;

        if (SurvivorOf(attacker) is not { } attackerItems || SurvivorOf(target) is not { } targetItems)
            return damage;

        if (targetItems.Has(Immune))
            return 0;

        // The clients of players already include this buff in the damage that they report.
        if (attacker.Player.IsBot && attackerItems.Has(AttackUp))
            damage += damage / 2;

        if (attacker.Player.IsBot && !target.Player.IsBot)
            damage = ReduceDamage(damage, targetItems);

        if (targetItems.Has(Shield))
            damage -= damage / 2;

        // The message about this hit is still being written, so send everything that follows from it afterwards.
        if (!isReflecting && damage > 0 && (attackerItems.Has(Stun) || targetItems.Has(Reflex)))
            Match.Loop.After(TimeSpan.Zero, () => ApplyHitEffects(attackerItems, targetItems, damage, weapon));

        return damage;
    }

    void ApplyHitEffects(Survivor attackerItems, Survivor targetItems, int damage, string weapon)
    {
        if (Match.IsRunning && attackerItems.Has(Stun) && targetItems.Fighter.IsAlive)
            ApplyStun(attackerItems, targetItems);

        if (!Match.IsRunning || !targetItems.Has(Reflex))
            return;

        isReflecting = true;
        Match.Hurt(targetItems.Fighter, attackerItems.Fighter.Id, damage, weapon);
        isReflecting = false;
    }

    void ApplyStun(Survivor attacker, Survivor target)
    {
        attacker.EndBuff(Stun);
        target.StartBuff(Stuning, durations[Stuning]);
        Send(Match.Fighters, attacker.Fighter.Id);
        // Without an attacker, clients can tell it from another hit. The attacker's own client ends the buff.
        SayAgain(target, Stuning, () =>
        {
            Send([attacker.Fighter], attacker.Fighter.Id);
            Send(Match.Fighters.Where(f => f != attacker.Fighter), by: 0);
        });

        void Send(IEnumerable<Fighter> to, ushort by) =>
            Match.Server.Send(to, NG_GAME_PROTOCOL_USER_HIT_STUN_NOTICE, p =>
            {
                p.Write(by);
                p.Write(target.Fighter.Id);
            });
    }
}
