using System.Numerics;
using Ironveil.Client;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Server;

/// <summary>
/// What a bot does in a survival match besides walking and fighting: it looks for a gun first, then for items nearby,
/// and enters the zone in time. It takes and uses items by the same methods as a player.
/// </summary>
public sealed class SurvivalBot(SurvivalRules rules, Survivor self)
{
    /// <summary>
    /// In metres: how close a bot must be to take a pick-up, and how far it goes for one when it already has a gun.
    /// </summary>
    const float Reach = 2, Detour = 35;

    /// <summary>How long a bot looks into a box, in seconds.</summary>
    const float SearchTime = 2.5f;

    /// <summary>A bot drinks a potion below this many hit points.</summary>
    const int Weak = 55;

    /// <summary>The items that bots can use.</summary>
    static readonly SurvivorItemType[] Liked = [Resurrection, Potion, Immune, Shield, AttackUp, Reflex, Stun, Nuclear];

    /// <summary>Spawn points that the bot couldn't reach.</summary>
    readonly HashSet<int> shunned = [];

    Loot.PickUp? wanted;
    double givesUp, opens;
    int hitPoints = Fighter.FullHealth;

    public BotTask? BotTask { get; private set; }

    Match Match => self.Body.Match;

    double Now => Match.Loop.Time;

    bool HasMainGun => self.Guns[0].Kind is not null;

    /// <summary>Called once per second.</summary>
    public void Think()
    {
        if (self.Body is not { IsAlive: true, Position: { } place } body)
            return;

        if (body.HitPoints < hitPoints && body.HitBy.Count > 0)
            rules.Use(self, Array.FindIndex(self.Slots, Liked.Contains));

        if (body.HitPoints < Weak)
            rules.Drink(self);

        hitPoints = body.HitPoints;
        if (wanted is not null && Vector3.Distance(place, wanted.Place) < Reach)
            Take(wanted);

        if (!IsOnHisWay(place))
            Choose(place);
    }

    /// <summary>Any place is safe until the zone is about to do damage.</summary>
    bool IsSafe(Vector3 place) => Match.SecondsLeft > 75 || rules.Zone.WillHold(place);

    bool IsOnHisWay(Vector3 place)
    {
        if (BotTask is not { } task || !IsSafe(task.Place) && task.Place != rules.Zone.Centre)
            return false;

        BotTask = task with { IsUrgent = rules.Zone.Harm > 0 && !rules.Zone.Holds(place) };
        if (Now < givesUp)
            return wanted is null ? Vector3.Distance(place, task.Place) > Reach : rules.Loot.Lying.Contains(wanted);

        if (wanted is not null)
            shunned.Add(wanted.Index);

        return false;
    }

    void Choose(Vector3 place)
    {
        const float slowestPace = 2, grace = 10;
        wanted = rules.Loot.Lying
            .Where(p => !shunned.Contains(p.Index) && IsSafe(p.Place) && Wants(p, Vector3.Distance(place, p.Place)))
            .MinBy(p => Vector3.DistanceSquared(place, p.Place));
        var goal = wanted?.Place ?? Somewhere();
        (BotTask, givesUp, opens) = (new BotTask(goal, IsUrgent: false),
            Now + grace + Vector3.Distance(place, goal) / slowestPace, double.MaxValue);
    }

    bool Wants(Loot.PickUp pickUp, float distance) => pickUp.Kind switch
    {
        MainWeapone => !HasMainGun,
        SubWeapone => !HasMainGun && self.Guns[1].Kind is null,
        // Leave much of it to the players, because a map that is empty after a minute is no fun.
        WoodBox or GoldBox => distance < Detour && self.Slots[0] == Non && self.Potions + self.Resurrections < 2,
        Potion => distance < Detour && self.Potions == 0,
        var kind => distance < Detour && self.Slots[0] == Non && Liked.Contains(kind),
    };

    Vector3 Somewhere() =>
        Match.Arena!.Items.Select(p => p.Position).Where(IsSafe).ToArray() is { Length: > 0 } places
            ? places[Match.Chance.Next(places.Length)]
            : rules.Zone.Centre;

    void Take(Loot.PickUp pickUp)
    {
        if (opens == double.MaxValue)
            opens = Now + (pickUp.Codes.Length > 1 ? SearchTime : 0);

        if (Now < opens)
            return;

        rules.Loot.Open(self, pickUp.Index);
        rules.Loot.Take(self, pickUp.Index,
            pickUp.Codes.FirstOrDefault(c => Liked.Contains(SurvivorCodes.KindOf(c)), pickUp.Codes[0]), grade: 0);
    }
}
