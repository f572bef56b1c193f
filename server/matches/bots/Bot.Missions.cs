using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// The missions of both teams. Bots use the same methods as the players' clients.
public sealed partial class Bot
{
    /// <summary>
    /// Distances in metres: how close a bot has to be to act at a mission's place, and how far from it a guard may
    /// go.
    /// </summary>
    const float Arm = 2.2f, Post = 12;

    /// <summary>With this many seconds left besides the time to walk to the bomb, nothing else matters.</summary>
    const float LastMoment = 9;

    /// <summary>Where the bot is going, and why.</summary>
    sealed class Route
    {
        /// <summary>The bot's task at the moment. It has none in many modes.</summary>
        public BotTask? BotTask;

        /// <summary>Where the bot wants to end up, and a place that it passes first.</summary>
        public Vector3? Goal, Detour;
        public bool HasSetOut;

        /// <summary>Whether the bot guards the place of its task instead of attacking it.</summary>
        public bool IsGuard;

        /// <summary>Seconds of planting or defusing so far.</summary>
        public float Worked;
        public float RestsUntil;
    }

    Route route = new();

    bool IsRed => body.Team == eTEAMFLAG.REDTEAM;

    /// <summary>
    /// Guards stay closer to an exit than to a bomb site, because running through an exit takes only a moment.
    /// </summary>
    float Leash => match.Rules.Objective is EscapeObjective ? Post * 3 / 4 : Post;

    /// <summary>
    /// Defenders leave their posts when only one attacker is left, who might otherwise hide until time runs out.
    /// </summary>
    bool HuntsLastAttacker =>
        route.IsGuard && !IsRed && match.Players.Count(f => f is { Team: eTEAMFLAG.REDTEAM, IsAlive: true }) == 1;

    /// <summary>
    /// In each round two thirds of the red team attack the same bomb site and the others the second one. The blue
    /// team splits up evenly.
    /// </summary>
    int ChosenArea =>
        (match.Rules.Round * 7 + match.Room.Id) / 2 % 2 ^ (body.Seat.Slot / 2 % (IsRed ? 3 : 2) == 1 ? 1 : 0);

    /// <summary>Somebody who works on the planted bomb can be heard.</summary>
    bool IsAtBomb(Fighter other) =>
        IsRed && match.Rules.Objective is BombObjective { Planted: { } area } bomb
            && Vector3.Distance(other.Position!.Value, bomb.Areas[area]) <= Arm;

    BotTask? MissionTask()
    {
        (var place, route.IsGuard, var isUrgent) = match.Rules.Objective switch
        {
            BombObjective { Planted: { } area } bomb =>
                (bomb.Areas[area], IsRed,
                    !IsRed && match.SecondsLeft < LastMoment + Vector3.Distance(Place, bomb.Areas[area]) / RunPace),
            BombObjective bomb => (bomb.Areas[ChosenArea], !IsRed, false),
            EscapeObjective escape => (escape.Exit, !IsRed, !IsRed && Vector3.Distance(Place, escape.Exit) > Post),
            CaseObjective { Carrier: null } box => (box.Place, !IsRed, false),
            CaseObjective box when box.Carrier == body => (box.Goal, false, true),
            CaseObjective box => (box.Carrier!.Position!.Value, IsRed, false),
            _ => ((Vector3?)null, false, false),
        };
        return place is { } there ? new BotTask(there, isUrgent) : null;
    }

    /// <summary>Returns true if the mission leaves no time for anything else.</summary>
    bool DoesMission(float seconds)
    {
        var isThere = match.Rules.Objective is not null && !route.IsGuard && route.BotTask is { } task
            && Vector3.Distance(Place, task.Place) <= Arm;
        switch (match.Rules.Objective)
        {
            case EscapeObjective escape when isThere && senses.Enemy is null:
                return escape.Escape(body);
            case CaseObjective box when isThere:
                return box.Deliver(body) || box.PickUp(body);
            case BombObjective bomb when isThere && (senses.Enemy is null || route.BotTask!.Value.IsUrgent):
                walker.Stop();
                Crouch(true);
                senses.LookTarget = route.BotTask!.Value.Place;
                if ((route.Worked += seconds) >= BombObjective.WorkTime
                    && (IsRed ? bomb.Plant(body, ChosenArea) : bomb.Defuse(body)))
                    route.Worked = 0;

                return true;
            default:
                route.Worked = 0;
                return false;
        }
    }

    void Pursue(BotTask task)
    {
        var away = Vector3.Distance(Place, task.Place);
        if (!route.HasSetOut)
            SetOut(task.Place);

        if (route.IsGuard && away < Leash * 2)
        {
            Guard(task.Place);
            return;
        }

        Crouch(false);
        if (route.Detour is { } first && (task.IsUrgent || Vector3.Distance(Place, first) < 3))
            route.Detour = null;

        var goal = route.Detour ?? task.Place;
        if (now >= route.RestsUntil && (route.Goal is null || Vector3.Distance(route.Goal.Value, goal) > 3
            || !WantsToWalk && Vector3.Distance(Place, goal) > 1))
        {
            route.Goal = goal;
            walker.GoTo(goal);
            // If there is no path, wait before searching again.
            route.RestsUntil = now + 0.5f;
        }
    }

    /// <summary>Sets out for a goal. Attackers take different routes.</summary>
    void SetOut(Vector3 goal)
    {
        route.HasSetOut = true;
        if (!IsRed || match.Rules.Objective is null)
            return;

        var direct = Vector3.Distance(Place, goal);
        route.Detour = Enumerable.Range(0, 20).Select(_ => Ground.Any(Chance)).Cast<Vector3?>().FirstOrDefault(p =>
            Vector3.Distance(p!.Value, goal) is var rest && rest > direct * 0.3f && rest < direct * 0.7f
                && Vector3.Distance(Place, p.Value) + rest < direct * 1.35f);
    }

    /// <summary>
    /// Moves between posts that overlook the place, crouches there, and watches where the enemies come from.
    /// </summary>
    void Guard(Vector3 place)
    {
        if (senses.Clue is { } heard && Vector3.Distance(heard, place) < Leash * 2)
        {
            Crouch(false);
            walker.GoTo(heard);
            route.RestsUntil = now;
            route.Goal = place;
        }

        senses.Clue = null;
        if (WantsToWalk && route.Goal == place)
        {
            route.RestsUntil = Math.Max(route.RestsUntil, now + Between(1.5f, 4));
            return;
        }

        if (now < route.RestsUntil && route.Goal == place)
        {
            Crouch(body.Seat.Slot / 2 % 2 == 0);
            return;
        }

        Crouch(false);
        (route.Goal, senses.LookTarget) = (place,
            arena.PlacesOf(body.Team.OtherTeam()) is [var first, ..] ? first.Position : place);
        // The bot looks at the top of the target at the bomb site.
        var eyes = new Vector3(0, 1.5f, 0);
        var top = new Vector3(0, 2, 0);
        walker.GoTo(Enumerable.Range(0, 8)
            .Select(_ => Ground.Near(place, Leash, Chance))
            .FirstOrDefault(p => arena.Solids!.IsClear(p + eyes, place + top), place));
    }
}
