using System.Numerics;

namespace Ironveil.Server;

// How bots play survival.
public sealed partial class SurvivalRules
{
    /// <summary>The distance in metres at which bots draw a knife.</summary>
    const float KnifeRange = 2.5f;

    /// <summary>The distance in metres at which bots discover a hidden player.</summary>
    const float DiscoveryRange = 4;

    /// <summary>How long bots only defend themselves at the start, in seconds.</summary>
    const float TruceTime = 40;

    /// <summary>The time in seconds from which only a few bots should be left.</summary>
    const float FinalPhaseStart = 400;

    /// <summary>When bots start to look for players who hide, in seconds.</summary>
    const float HuntStart = 160;

    /// <summary>How long a player has to stay in one place to count as hiding, in seconds.</summary>
    const float HidingTime = 60;

    readonly Dictionary<Fighter, SurvivalBot> survivalBots = [];

    /// <summary>The bots that are looking for players who hide.</summary>
    readonly Dictionary<Fighter, Survivor> hunters = [];

    double ElapsedTime => Match.Loop.Time - start;

    void UpdateBots()
    {
        foreach (var survivor in Remaining.Where(s => s.Fighter.Player.IsBot).ToList())
        {
            if (!survivalBots.ContainsKey(survivor.Fighter))
                survivalBots[survivor.Fighter] = new SurvivalBot(this, survivor);

            survivalBots[survivor.Fighter].Think();
        }

        ChooseHunters();
    }

    /// <summary>Chooses the nearest bot with a gun for each player who hides.</summary>
    void ChooseHunters()
    {
        hunters.Clear();
        foreach (var person in Remaining.Where(s => !s.Fighter.Player.IsBot))
        {
            person.UpdateStay();
            if (IsHiding(person) && person.Fighter.Position is { } position && NearestArmedBot(position) is { } hunter)
                hunters[hunter] = person;
        }
    }

    bool IsHiding(Survivor person) => ElapsedTime > HuntStart && person.StayTime > HidingTime;

    Fighter? NearestArmedBot(Vector3 position) =>
        Remaining.Where(s => s is { IsArmed: true, Fighter: { Player.IsBot: true, IsAlive: true, Position: not null } })
        .MinBy(s => Vector3.Distance(s.Fighter.Position!.Value, position))?.Fighter;

    public override BotTask? TaskOf(Fighter bot)
    {
        var task = survivalBots.GetValueOrDefault(bot)?.BotTask;
        var isHunter = hunters.TryGetValue(bot, out var target) && task is not { IsUrgent: true };
        return isHunter && target!.Fighter.Position is { } position ? new BotTask(position, IsUrgent: false) : task;
    }

    public override WeaponKind? WeaponOf(Fighter bot) =>
        SurvivorOf(bot)?.Guns[0].Kind ?? SurvivorOf(bot)?.Guns[1].Kind ?? Match.Server.Server.Catalogue.Knife;

    public override ushort? VehicleOf(Fighter fighter) => Cars.DrivenBy(fighter)?.Id;

    public override IReadOnlyList<Obstacle> Obstacles => Cars.All;

    /// <summary>
    /// A vehicle hides neither its driver nor anything from a bot that stands so close that its eyes are inside the
    /// vehicle's box.
    /// </summary>
    public override bool IsCovered(Fighter target, Vector3 eye, Vector3 point) =>
        Cars.All.Any(car => car.Driver != target && car.Intersects(eye, point) && !car.Contains(eye));

    public override bool IsStunned(Fighter bot) => SurvivorOf(bot)?.Has(SurvivorItemType.Stuning) == true;

    /// <summary>
    /// Bots don't start a fight while fewer players are left than planned for this time, because the match would be
    /// over before the zone closes. This also gives a player who has won some fights a break.
    /// </summary>
    public override bool MayFight(Fighter bot, Fighter enemy)
    {
        if (SurvivorOf(bot) is not { } self || SurvivorOf(enemy) is not { } other)
            return false;

        var distance = Vector3.Distance(bot.Position ?? default, enemy.Position ?? default);
        if (!self.IsArmed && distance > KnifeRange)
            return false;

        if (IsInvisible(other, distance))
            return false;

        var isAttacked = bot.Life.HitBy.Contains(enemy) || self.NearlyHitBy.Contains(enemy);
        if (isAttacked || hunters.GetValueOrDefault(bot) == other)
            return true;

        var progress = (float)(ElapsedTime - TruceTime) / (FinalPhaseStart - TruceTime);
        if (progress <= 0)
            return false;

        var plannedCount = survivors.Count * (1 - progress);
        var remaining = Remaining.Count();
        // Bots fight each other a little later than they attack players.
        if (enemy.Player.IsBot)
            return remaining > plannedCount + 1;

        // Good players get no break.
        return remaining > plannedCount * HandicapOf(enemy) && MayProvoke(other, distance, progress);
    }

    /// <summary>Whether an item hides a player from a bot at this distance.</summary>
    static bool IsInvisible(Survivor target, float distance) =>
        distance > DiscoveryRange
            && (target.Has(SurvivorItemType.Stealth) || target.Has(SurvivorItemType.Scarecrow));

    /// <summary>
    /// While bots spare each other, a player would be their only target. So only the nearest bot attacks a player, at
    /// first only at close range, and not before the player has had time to find a gun.
    /// </summary>
    bool MayProvoke(Survivor person, float distance, float progress)
    {
        const float firstRange = 12, lastRange = 110, unarmedGrace = 0.15f;
        if (distance >= float.Lerp(firstRange, lastRange, progress))
            return false;

        if (!person.IsArmed && progress <= unarmedGrace)
            return false;

        var target = person.Fighter.Position ?? default;
        var isAnotherCloser = Remaining.Any(s =>
            s is { IsArmed: true, Fighter: { Player.IsBot: true, Position: { } position } }
                && Vector3.Distance(position, target) < distance);
        return !isAnotherCloser;
    }

    /// <summary>Bots notice shots that pass close to them.</summary>
    public override void Missed(Fighter shooter, Vector3 direction, Vector3 impact)
    {
        const float range = 100, maxDistance = 2;
        if (shooter.Position is not { } feet)
            return;

        var eyes = feet + Vector3.UnitY * 1.6f;
        var end = impact == Vector3.Zero ? eyes + direction * range : impact;
        foreach (var bot in Match.Bots)
        {
            if (SurvivorOf(bot.Fighter) is not { Fighter: { IsAlive: true, Position: { } position } } survivor)
                continue;

            var chest = position + Vector3.UnitY;
            var share = Vector3.Dot(chest - eyes, end - eyes) / Vector3.DistanceSquared(eyes, end);
            var nearest = Vector3.Lerp(eyes, end, Math.Clamp(share, 0, 1));
            if (Vector3.Distance(nearest, chest) < maxDistance)
            {
                survivor.NearlyHitBy.Add(shooter);
                bot.NoticeAttacker(shooter);
            }
        }
    }

    /// <summary>Bots watch every visible player who comes close, even if they may not attack.</summary>
    public override bool IsThreat(Fighter bot, Fighter enemy) =>
        !enemy.Player.IsBot && SurvivorOf(bot) is { IsArmed: true } && SurvivorOf(enemy) is { } person
            && !IsInvisible(person, Vector3.Distance(bot.Position ?? default, enemy.Position ?? default));

    /// <summary>
    /// Players need time to find their way around. Until then bots fight them slowly and inaccurately, unless the
    /// player hides.
    /// </summary>
    public override float EffortAgainst(Fighter enemy)
    {
        const float initialEffort = 0.25f, warmUp = 120;
        if (enemy.Player.IsBot || SurvivorOf(enemy) is { } person && IsHiding(person))
            return 1;

        var progress = Math.Clamp((float)(ElapsedTime - warmUp) / (FinalPhaseStart - warmUp), 0, 1);
        return HoldBack(float.Lerp(initialEffort, 1, progress), enemy);
    }

    static float HandicapOf(Fighter person) => person.Player.Account.SurvivalHandicap;

    /// <summary>Adapts a share that applies to newcomers to another player.</summary>
    static float HoldBack(float share, Fighter person) => MathF.Pow(share, HandicapOf(person));

    /// <summary>
    /// Bots are as good as a newcomer, who has only one life here and would lose it in every second fight. So a bot's
    /// hits on a player do little damage at first and most of it in the final phase, but full damage to a player who
    /// hides. No single hit kills without warning.
    /// </summary>
    int ReduceDamage(int damage, Survivor person)
    {
        const int maxDamage = 80;
        const float initialShare = 0.2f, finalShare = 0.75f;
        var progress = Math.Min((float)ElapsedTime / FinalPhaseStart, 1);
        var share = IsHiding(person) ? 1 : HoldBack(float.Lerp(initialShare, finalShare, progress), person.Fighter);
        return (int)MathF.Ceiling(Math.Min(damage, maxDamage) * share);
    }
}
