using System.Numerics;
using Ironveil.Client;
using static Ironveil.Client.SurvivorItem.SurvivorItemType;

namespace Ironveil.Server;

/// <summary>
/// What a bot does in a survival match besides walking and fighting: it looks for a gun first, then for items nearby,
/// and enters the zone in time. It takes and uses items by the same methods as a player.
/// </summary>
public sealed class SurvivalBot(SurvivalRules rules, Survivor survivor)
{
    /// <summary>How close a bot must be to take a pick-up, in metres.</summary>
    const float Reach = 2;

    /// <summary>How far a bot that already has a gun goes for a pick-up, in metres.</summary>
    const float MaxDetour = 35;

    /// <summary>How long a bot looks into a box, in seconds.</summary>
    const float SearchTime = 2.5f;

    /// <summary>A bot drinks a potion below this many hit points.</summary>
    const int PotionThreshold = 55;

    /// <summary>The items that bots can use.</summary>
    static readonly SurvivorItemType[] UsefulItems =
        [Resurrection, Potion, Immune, Shield, AttackUp, Reflex, Stun, Nuclear];

    /// <summary>Spawn points that the bot couldn't reach.</summary>
    readonly HashSet<int> unreachable = [];

    Loot.PickUp? target;

    /// <summary>When the bot chooses another task if it hasn't finished this one.</summary>
    double giveUpTime;

    /// <summary>When the bot has looked into its box for long enough; the maximum value until it gets there.</summary>
    double openTime;

    int lastHitPoints = Fighter.FullHealth;

    public BotTask? BotTask { get; private set; }

    Match Match => survivor.Fighter.Match;

    double Now => Match.Loop.Time;

    bool HasMainGun => survivor.Guns[0].Kind is not null;

    /// <summary>Called once per second.</summary>
    public void Think()
    {
        if (survivor.Fighter is not { IsAlive: true, Position: { } position } fighter)
            return;

        var isAttacked = fighter.HitPoints < lastHitPoints && fighter.Life.HitBy.Count > 0;
        var usefulSlot = Array.FindIndex(survivor.Slots, UsefulItems.Contains);
        if (isAttacked && usefulSlot >= 0)
            rules.Use(survivor, usefulSlot);

        if (fighter.HitPoints < PotionThreshold)
            rules.Drink(survivor);

        lastHitPoints = fighter.HitPoints;
        if (target is not null && Vector3.Distance(position, target.Position) < Reach)
            Take(target);

        if (!ContinueTask(position))
            ChooseTask(position);
    }

    /// <summary>
    /// Any place is safe until the zone is about to do damage. In survival, the match's clock counts down to that.
    /// </summary>
    bool IsSafe(Vector3 position)
    {
        const float secondsBeforeDamage = 75;
        return Match.SecondsLeft > secondsBeforeDamage || rules.Zone.WillContain(position);
    }

    /// <summary>
    /// Updates whether the current task is urgent. Returns false if the bot needs a new one.
    /// </summary>
    bool ContinueTask(Vector3 position)
    {
        if (BotTask is not { } task)
            return false;

        // When no place is safe, the bot goes to the final centre.
        if (!IsSafe(task.Position) && task.Position != rules.Zone.FinalCentre)
            return false;

        BotTask = task with { IsUrgent = rules.Zone.Damage > 0 && !rules.Zone.Contains(position) };
        if (Now >= giveUpTime)
        {
            if (target is not null)
                unreachable.Add(target.Index);

            return false;
        }

        var isOnTheWay = Vector3.Distance(position, task.Position) > Reach;
        return target is null ? isOnTheWay : rules.Loot.PickUps.Contains(target);
    }

    void ChooseTask(Vector3 position)
    {
        const float minSpeed = 2, extraTime = 10;
        target = rules.Loot.PickUps
            .Where(p => !unreachable.Contains(p.Index) && IsSafe(p.Position))
            .Where(p => Wants(p, Vector3.Distance(position, p.Position)))
            .MinBy(p => Vector3.DistanceSquared(position, p.Position));
        var goal = target?.Position ?? RandomSafePlace();
        BotTask = new BotTask(goal, IsUrgent: false);
        giveUpTime = Now + extraTime + Vector3.Distance(position, goal) / minSpeed;
        openTime = double.MaxValue;
    }

    bool Wants(Loot.PickUp pickUp, float distance) => pickUp.Kind switch
    {
        MainWeapone => !HasMainGun,
        SubWeapone => !HasMainGun && survivor.Guns[1].Kind is null,
        // Leave much of it to the players, because a map that is empty after a minute is no fun.
        WoodBox or GoldBox => distance < MaxDetour && survivor.Slots[0] == Non
            && survivor.Potions + survivor.Resurrections < 2,
        Potion => distance < MaxDetour && survivor.Potions == 0,
        var kind => distance < MaxDetour && survivor.Slots[0] == Non && UsefulItems.Contains(kind),
    };

    Vector3 RandomSafePlace()
    {
        var places = Match.Arena!.Items.Select(p => p.Position).Where(IsSafe).ToArray();
        return places.Length > 0 ? places[Match.Random.Next(places.Length)] : rules.Zone.FinalCentre;
    }

    void Take(Loot.PickUp pickUp)
    {
        if (openTime == double.MaxValue)
            openTime = Now + (pickUp.Codes.Length > 1 ? SearchTime : 0);

        if (Now < openTime)
            return;

        var prize = pickUp.Codes.FirstOrDefault(c => UsefulItems.Contains(SurvivorCodes.KindOf(c)), pickUp.Codes[0]);
        rules.Loot.Open(survivor, pickUp.Index);
        rules.Loot.Take(survivor, pickUp.Index, prize, grade: 0);
    }
}
