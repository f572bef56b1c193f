using System.Numerics;
using Ironveil.Client;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Server;

// What boosters, potions and items do. Speed, ammunition, radar, teleport and a person's harder hits are his client's affair.
public sealed partial class SurvivalRules
{
    const int FewestSlots = 4, PotionHealth = 50;

    /// <summary>Seconds for which the booster makes him fast.</summary>
    const float HasteTime = 30;

    /// <summary>Metres that the great blast reaches, and its damage next to its user.</summary>
    const float BlastRadius = 45, BlastDamage = 140;

    /// <summary>Seconds, as the clients count them.</summary>
    readonly Dictionary<SurvivorItemType, float> durations = Table.Read("SurvivorBuffInfo").ToDictionary(r => r.Enum<SurvivorItemType>("Type"), r => r.Float("Time"));

    /// <summary>Damage is being thrown back: that is not thrown back again.</summary>
    bool isEcho;

    /// <summary>By their codes.</summary>
    enum Booster
    {
        Item = 3000,
        Haste = 3001,
        Potion = 3002,
        Bag = 3003,
        Backpack = 3004,
    }

    bool Owns(Fighter fighter, Booster booster) => fighter.Player.Account.FindConsumable((int)booster) is { } held && !held.HasRunOut(Match.Loop.Now);

    Survivor Equip(Fighter fighter)
    {
        var survivor = new Survivor(fighter, FewestSlots + (Owns(fighter, Booster.Bag) ? 1 : 0) + (Owns(fighter, Booster.Backpack) ? 2 : 0));
        if (Owns(fighter, Booster.Potion))
            survivor.Pocket(Potion);

        if (Owns(fighter, Booster.Item))
            survivor.Pocket(Match.Chance.GetItems([AttackUp, Shield, SpeedUp, Stealth, Reflex, Stun, Rader, Teleport], 1)[0]);

        return survivor;
    }

    /// <summary>The answer has int32 0 before what everybody hears: uint16 id, int32 code, int32 potions left, int32 hit points.</summary>
    public void Drink(Survivor survivor)
    {
        if (survivor is not { Potions: > 0, Body: { IsAlive: true, HitPoints: < Fighter.FullHealth } body })
            return;

        survivor.Potions--;
        body.HitPoints = Math.Min(body.HitPoints + PotionHealth, Fighter.FullHealth);
        Match.Server.Tell([body], NG_GAME_PROTOCOL_USE_ITEM_ACK, p =>
        {
            p.Write(0);
            Write(p);
        });
        Match.Relay(NG_GAME_PROTOCOL_USE_ITEM_NOTICE, Write);

        void Write(Packet packet)
        {
            packet.Write(body.Id);
            packet.WriteInts(SurvivorCodes.CodeOf(Potion), survivor.Potions, body.HitPoints);
        }
    }

    /// <summary>His client has emptied the slot when it asked: so it is emptied here too, even if he has died meanwhile.</summary>
    public void Use(Survivor survivor, int slot)
    {
        var (item, body) = (survivor.Slots.ElementAtOrDefault(slot), survivor.Body);
        if (item == Non)
            return;

        survivor.Slots[slot] = Non;
        if (!body.IsAlive)
            return;

        Match.Server.Tell([body], NG_GAME_PROTOCOL_USE_SKILL_ACK, p =>
        {
            p.Write(0);
            p.Write(body.Id);
            p.Write(SurvivorCodes.CodeOf(item));
            p.Write(0f);
        });
        Begin(survivor, item, durations.GetValueOrDefault(item), slot);
        if (item == Nuclear)
            Match.Loop.After(TimeSpan.FromSeconds(durations[item]), () => Blast(body));

        if (item != Changesafezone || body.Position is not { } place)
            return;

        Zone.MoveTo(place);
        TellZone();
    }

    void Begin(Survivor survivor, SurvivorItemType buff, float seconds, int slot = -1)
    {
        survivor.Begin(buff, seconds);
        Match.Relay(NG_GAME_PROTOCOL_USE_SKILL_NOTICE, p =>
        {
            p.Write(survivor.Body.Id);
            p.WriteInts(slot, SurvivorCodes.CodeOf(buff));
            p.Write(seconds);
        });
    }

    /// <summary>No wall helps against it, only running away or killing its user in time.</summary>
    void Blast(Fighter user)
    {
        if (!Match.IsRunning || user is not { IsAlive: true, Position: { } middle } || survivors[user].Place is not null)
            return;

        var hits = Match.Players.Where(f => f != user && f is { IsAlive: true, Position: not null })
            .Select(f => (f.Id, Damage: (int)(BlastDamage * (1 - Vector3.Distance(f.Position!.Value, middle) / BlastRadius)))).Where(h => h.Damage > 0).ToList();
        Match.Grenades.Blast(user, Grenade.Type.Bomb, hits, GrenadeRules.Frag, "GreatBlast", middle);
        Match.TellDeaths();
        // A client takes a grenade's harm to its own player only from close by and in plain sight, and never in a vehicle.
        foreach (var (id, _) in hits.Where(h => Match.Players.Any(f => f.Id == h.Id && f is { IsAlive: true, Player.IsComputer: false })))
            Match.Hurt(user, id, 0, GrenadeRules.Frag);
    }

    public override int? HitThing(Fighter attacker, ushort target, int damage) => Match.IsRunning ? Cars.Hit(attacker, target, damage) : null;

    public override void Fired(Fighter shooter) => Of(shooter)?.End(Stealth);

    /// <summary>What he does to himself, by drowning for one, no buff takes from.</summary>
    public override int Weigh(Fighter attacker, Fighter target, int damage, string weapon)
    {
        if (attacker == target || Of(attacker) is not { } striker || Of(target) is not { } struck)
            return damage;

        if (struck.Has(Immune))
            return 0;

        if (attacker.Player.IsComputer && striker.Has(AttackUp))
            damage += damage / 2;

        if (attacker.Player.IsComputer && !target.Player.IsComputer)
            damage = Soften(damage, struck);

        if (struck.Has(Shield))
            damage -= damage / 2;

        // The news of this hit is being written: what follows from it goes out behind.
        if (!isEcho && damage > 0 && (striker.Has(Stun) || struck.Has(Reflex)))
            Match.Loop.After(TimeSpan.Zero, () => Answer(striker, struck, damage, weapon));

        return damage;
    }

    void Answer(Survivor striker, Survivor struck, int damage, string weapon)
    {
        if (Match.IsRunning && striker.Has(Stun) && struck.Body.IsAlive)
        {
            striker.End(Stun);
            struck.Begin(Stuning, durations[Stuning]);
            Match.Relay(NG_GAME_PROTOCOL_USER_HIT_STUN_NOTICE, p =>
            {
                p.Write(striker.Body.Id);
                p.Write(struck.Body.Id);
            });
        }

        if (!Match.IsRunning || !struck.Has(Reflex))
            return;

        isEcho = true;
        Match.Hurt(struck.Body, striker.Body.Id, damage, weapon);
        isEcho = false;
    }
}
