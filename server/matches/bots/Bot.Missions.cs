using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// The missions of both teams. Bots use the same methods as the players' clients.
public sealed partial class Bot
{
    /// <summary>How close a bot has to be to a mission's place to act there, in metres.</summary>
    const float ReachRadius = 2.2f;

    /// <summary>How far a guard may go from a mission's place, in metres.</summary>
    const float PostRadius = 12;

    /// <summary>With this many seconds left besides the time to walk to the bomb, nothing else matters.</summary>
    const float UrgentTime = 9;

    /// <summary>Where the bot is going, and why.</summary>
    sealed class Route
    {
        /// <summary>The bot's task at the moment. It has none in many modes.</summary>
        public BotTask? BotTask;

        /// <summary>Where the bot is walking, which may be a detour. For a guard, the place that it guards.</summary>
        public Vector3? Goal;

        /// <summary>Positions that the bot passes first.</summary>
        public readonly Queue<Vector3> Detours = [];

        /// <summary>Whether the bot has set out for its task, and has chosen detours if it takes any.</summary>
        public bool HasStarted;

        /// <summary>
        /// A defender of the other bomb site goes to a planted bomb when its timer shows this many seconds.
        /// </summary>
        public float RetakeTime;

        /// <summary>Seconds of planting or defusing so far.</summary>
        public float WorkTime;

        /// <summary>Until this time, the bot stays where it is or keeps its goal.</summary>
        public float WaitingUntil;
    }

    Route route = new();

    bool IsRed => fighter.Team == eTEAMFLAG.REDTEAM;

    /// <summary>
    /// Guards stay closer to an exit than to a bomb site, because running through an exit takes only a moment.
    /// </summary>
    float GuardRadius => match.Rules.Objective is EscapeObjective ? PostRadius * 3 / 4 : PostRadius;

    /// <summary>
    /// Defenders leave their posts when only one attacker is left, who might otherwise hide until time runs out.
    /// </summary>
    bool HuntsLastAttacker => route.BotTask is { IsGuard: true } && !IsRed && LivingAttackers == 1;

    int LivingAttackers => match.Players.Count(f => f is { Team: eTEAMFLAG.REDTEAM, IsAlive: true });

    /// <summary>
    /// The index of the bomb site that this bot attacks or defends. In each round, two thirds of the red team attack
    /// the main site and the others the second one. The blue team splits up evenly.
    /// </summary>
    int BombSite
    {
        get
        {
            // Varies between rounds and rooms, but is the same for all bots of a match.
            var mainSite = (match.Rules.Round * 7 + match.Room.Id) / 2 % 2;
            var isInSecondGroup = fighter.Seat.PositionInTeam % (IsRed ? 3 : 2) == 1;
            return isInSecondGroup ? 1 - mainSite : mainSite;
        }
    }

    /// <summary>Bots hear an enemy who defuses the bomb.</summary>
    bool IsAtBomb(Fighter other) =>
        IsRed && match.Rules.Objective is BombObjective { PlantedSite: { } site } bomb
            && Vector3.Distance(other.Position!.Value, bomb.Sites[site]) <= ReachRadius;

    /// <summary>The task that the mission gives this bot. Null if there is no mission.</summary>
    BotTask? ChooseMissionTask() => match.Rules.Objective switch
    {
        BombObjective { PlantedSite: { } site } bomb when StaysAtOtherSite(bomb.Sites[site]) =>
            new BotTask(bomb.Sites[BombSite], IsUrgent: false, IsGuard: true),
        // Red plants a bomb, and then guards it until it explodes.
        BombObjective { PlantedSite: { } site } bomb =>
            new BotTask(bomb.Sites[site], IsUrgent: MustDefuseNow(bomb.Sites[site]), IsGuard: IsRed),
        BombObjective bomb => new BotTask(bomb.Sites[BombSite], IsUrgent: false, IsGuard: !IsRed),

        EscapeObjective escape =>
            new BotTask(escape.Exit, IsUrgent: !IsRed && IsFarFromPost(escape.Exit), IsGuard: !IsRed),

        // Red picks up the case and carries it to the goal. The others of red stay close, and blue attacks.
        CaseObjective { Carrier: null } box => new BotTask(box.Position, IsUrgent: false, IsGuard: !IsRed),
        CaseObjective box when box.Carrier == fighter => new BotTask(box.Goal, IsUrgent: true),
        CaseObjective box => new BotTask(box.Carrier!.Position!.Value, IsUrgent: false, IsGuard: IsRed),
        _ => null,
    };

    bool MustDefuseNow(Vector3 bomb) =>
        !IsRed && match.SecondsLeft < UrgentTime + Vector3.Distance(Position, bomb) / RunSpeed;

    /// <summary>
    /// If all defenders came to a planted bomb at once, it would hardly ever explode. But a person in their team should
    /// not have to retake the site alone, so two thirds of them don't wait then.
    /// </summary>
    float ChooseRetakeTime()
    {
        var hasPersonInTeam = match.Players.Any(f => !f.Player.IsBot && f.Team == fighter.Team);
        return hasPersonInTeam && Random.Next(3) > 0 ? MapMissions.BombFuse : RandomBetween(0, 25);
    }

    /// <summary>
    /// Whether the bot still guards its own site while the bomb ticks at the other one. Against the last attacker,
    /// nobody waits.
    /// </summary>
    bool StaysAtOtherSite(Vector3 bomb) =>
        !IsRed && match.Rules.Objective is BombObjective { Sites: var sites } && sites[BombSite] != bomb
            && match.SecondsLeft > route.RetakeTime && !MustDefuseNow(bomb) && LivingAttackers > 1;

    bool IsFarFromPost(Vector3 place) => Vector3.Distance(Position, place) > PostRadius;

    /// <summary>Completes the mission or works on it. Returns true if the bot is busy with that.</summary>
    bool DoMission(float seconds)
    {
        if (route.BotTask is { IsGuard: false } task && Vector3.Distance(Position, task.Position) <= ReachRadius)
        {
            switch (match.Rules.Objective)
            {
                case EscapeObjective escape when senses.Enemy is null:
                    return escape.Escape(fighter);
                case CaseObjective box:
                    return box.Deliver(fighter) || box.PickUp(fighter);
                case BombObjective bomb when senses.Enemy is null || task.IsUrgent:
                    WorkOnBomb(bomb, task.Position, seconds);
                    return true;
            }
        }

        route.WorkTime = 0;
        return false;
    }

    /// <summary>Plants or defuses the bomb for another tick.</summary>
    void WorkOnBomb(BombObjective bomb, Vector3 place, float seconds)
    {
        walker.Stop();
        Crouch(true);
        senses.LookTarget = place;
        route.WorkTime += seconds;
        if (route.WorkTime < BombObjective.WorkTime)
            return;

        var isDone = IsRed ? bomb.Plant(fighter, BombSite) : bomb.Defuse(fighter);
        if (isDone)
            route.WorkTime = 0;
    }

    /// <summary>Goes to the position of the task, or guards it.</summary>
    void FollowTask(BotTask task)
    {
        // Goals or positions that are closer together than this count as the same, in metres.
        const float tolerance = 3;
        if (!route.HasStarted)
            ChooseDetours(task.Position);

        if (task.IsGuard && Vector3.Distance(Position, task.Position) < GuardRadius * 2)
        {
            Guard(task.Position);
            return;
        }

        Crouch(false);
        if (task.IsUrgent)
            route.Detours.Clear();

        if (route.Detours.TryPeek(out var detour) && Vector3.Distance(Position, detour) < tolerance)
            route.Detours.Dequeue();

        var goal = route.Detours.TryPeek(out var next) ? next : task.Position;
        var isNewGoal = route.Goal is null || Vector3.Distance(route.Goal.Value, goal) > tolerance;
        var hasStoppedEarly = !WantsToWalk && Vector3.Distance(Position, goal) > 1;
        if (now < route.WaitingUntil || !isNewGoal && !hasStoppedEarly)
            return;

        route.Goal = goal;
        walker.GoTo(goal);
        // If there is no path, wait before searching again.
        route.WaitingUntil = now + 0.5f;
    }

    /// <summary>Called when the bot sets out for a goal. Attackers take different routes.</summary>
    void ChooseDetours(Vector3 goal)
    {
        route.HasStarted = true;
        if (!IsRed || match.Rules.Objective is null)
            return;

        // The last one is near the goal, so that the attackers come from different sides and through different doors.
        const float minRemaining = 15, maxRemaining = 25;
        var last = FindDetour(goal, minRemaining, maxRemaining, maxLength: 1.5f) ?? goal;
        var distance = Vector3.Distance(Position, last);
        if (FindDetour(last, distance * 0.3f, distance * 0.7f, maxLength: 1.35f) is { } first)
            route.Detours.Enqueue(first);

        if (last != goal)
            route.Detours.Enqueue(last);
    }

    /// <summary>Finds a random point at this distance from a goal, or returns null.</summary>
    /// <param name="maxLength">The length of the way past the point, as a multiple of the direct distance.</param>
    Vector3? FindDetour(Vector3 goal, float minRemaining, float maxRemaining, float maxLength)
    {
        var direct = Vector3.Distance(Position, goal);
        for (var tries = 0; tries < 60; tries++)
        {
            var point = Ground.RandomPoint(Random);
            var remaining = Vector3.Distance(point, goal);
            if (remaining > minRemaining && remaining < maxRemaining
                && Vector3.Distance(Position, point) + remaining < direct * maxLength)
                return point;
        }

        return null;
    }

    /// <summary>
    /// Moves between posts that overlook the place, and watches where the enemies come from.
    /// </summary>
    void Guard(Vector3 place)
    {
        // If an enemy was noticed near the place, stop waiting. That point is the next post.
        if (senses.Clue is { } clue && Vector3.Distance(clue, place) < GuardRadius * 2)
        {
            GoToPost(Ground.RandomPointNear(clue, 4, Random));
            route.WaitingUntil = now;
        }

        senses.Clue = null;
        // The place of a case moves with its carrier. Don't choose a new post for every step.
        var isSamePlace = route.Goal is { } guarded && Vector3.Distance(guarded, place) < GuardRadius / 2;
        // Still walking to a post. The time there begins on arrival. The place itself is no post, because all guards
        // would meet there.
        if (walker.Goal is { } goal && isSamePlace && Vector3.Distance(goal, place) > 1)
        {
            route.WaitingUntil = Math.Max(route.WaitingUntil, now + RandomBetween(1.5f, 4));
            return;
        }

        if (now < route.WaitingUntil && isSamePlace)
        {
            // Every other guard crouches.
            Crouch(fighter.Seat.PositionInTeam % 2 == 0);
            return;
        }

        var enemySpawns = arena.SpawnPointsOf(fighter.Team.OtherTeam());
        senses.LookTarget = enemySpawns.Count > 0 ? enemySpawns[0].Position : place;
        // From a post, the bot must see what is two metres above the place: at a bomb site, the top of the target.
        var eyes = new Vector3(0, 1.5f, 0);
        var top = new Vector3(0, 2, 0);
        var post = Enumerable.Range(0, 8)
            .Select(_ => Ground.RandomPointNear(place, GuardRadius, Random))
            .FirstOrDefault(p => arena.Solids!.IsClear(p + eyes, place + top), place);
        GoToPost(post);

        void GoToPost(Vector3 position)
        {
            Crouch(false);
            walker.GoTo(position);
            route.Goal = place;
        }
    }
}
