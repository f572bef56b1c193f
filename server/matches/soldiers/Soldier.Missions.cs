using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

// The missions, on both sides. He does them through the same methods as a person's client.
public sealed partial class Soldier
{
    /// <summary>Metres from a mission's place at which he is there, and within which he guards it.</summary>
    const float Arm = 2.2f, Post = 12;

    /// <summary>Seconds that the bomb needs beyond the way to it, below which nothing else counts.</summary>
    const float LastMoment = 9;

    /// <summary>Where his way is meant to lead in the end, and a place that he passes first.</summary>
    Vector3? purpose, detour;

    /// <summary>Seconds of planting or defusing.</summary>
    float worked;
    bool guards, hasSetOut;

    bool IsRed => body.Team == eTEAMFLAG.REDTEAM;

    /// <summary>An exit is passed in a moment, so its guards stay nearer than those of a bomb place.</summary>
    float Leash => match.Rules.Objective is EscapeObjective ? Post * 3 / 4 : Post;

    /// <summary>Defenders leave their posts when one attacker is left, who might hide until the clock has run down.</summary>
    bool HuntsLastAttacker =>
        guards && !IsRed && match.Players.Count(f => f is { Team: eTEAMFLAG.REDTEAM, IsAlive: true }) == 1;

    /// <summary>Red attacks one bomb place in a round, but for one in three; blue parts between both.</summary>
    int ChosenArea => (match.Rules.Round * 7 + match.Room.Id) / 2 % 2 ^ (body.Seat.Slot / 2 % (IsRed ? 3 : 2) == 1 ? 1 : 0);

    /// <summary>Whoever lays hands on the ticking bomb is heard.</summary>
    bool IsAtBomb(Fighter other) =>
        IsRed && match.Rules.Objective is BombObjective { Planted: { } area } bomb && Vector3.Distance(other.Position!.Value, bomb.Areas[area]) <= Arm;

    Errand? MissionErrand()
    {
        (var place, guards, var isUrgent) = match.Rules.Objective switch
        {
            BombObjective { Planted: { } area } bomb =>
                (bomb.Areas[area], IsRed, !IsRed && match.SecondsLeft < LastMoment + Vector3.Distance(Place, bomb.Areas[area]) / RunPace),
            BombObjective bomb => (bomb.Areas[ChosenArea], !IsRed, false),
            EscapeObjective escape => (escape.Exit, !IsRed, !IsRed && Vector3.Distance(Place, escape.Exit) > Post),
            CaseObjective { Carrier: null } box => (box.Place, !IsRed, false),
            CaseObjective box when box.Carrier == body => (box.Goal, false, true),
            CaseObjective box => (box.Carrier!.Position!.Value, IsRed, false),
            _ => ((Vector3?)null, false, false),
        };
        return place is { } there ? new Errand(there, isUrgent) : null;
    }

    /// <summary>True while it takes all of him.</summary>
    bool DoesMission(float seconds)
    {
        var isThere = match.Rules.Objective is not null && !guards && errand is { } task && Vector3.Distance(Place, task.Place) <= Arm;
        switch (match.Rules.Objective)
        {
            case EscapeObjective escape when isThere && enemy is null:
                return escape.Escape(body);
            case CaseObjective box when isThere:
                return box.Deliver(body) || box.PickUp(body);
            case BombObjective bomb when isThere && (enemy is null || errand!.Value.IsUrgent):
                legs.Stop();
                Crouch(true);
                watched = errand!.Value.Place;
                if ((worked += seconds) >= BombObjective.WorkTime && (IsRed ? bomb.Plant(body, ChosenArea) : bomb.Defuse(body)))
                    worked = 0;

                return true;
            default:
                worked = 0;
                return false;
        }
    }

    void Pursue(Errand task)
    {
        var away = Vector3.Distance(Place, task.Place);
        if (!hasSetOut)
            SetOut(task.Place);

        if (guards && away < Leash * 2)
        {
            Guard(task.Place);
            return;
        }

        Crouch(false);
        if (detour is { } first && (task.IsUrgent || Vector3.Distance(Place, first) < 3))
            detour = null;

        var goal = detour ?? task.Place;
        if (now >= restsUntil && (purpose is null || Vector3.Distance(purpose.Value, goal) > 3 || !WantsToWalk && Vector3.Distance(Place, goal) > 1))
        {
            purpose = goal;
            legs.GoTo(goal);
            // Where no way leads he does not search in every beat.
            restsUntil = now + 0.5f;
        }
    }

    /// <summary>Attackers come by different ways.</summary>
    void SetOut(Vector3 goal)
    {
        hasSetOut = true;
        if (!IsRed || match.Rules.Objective is null)
            return;

        var direct = Vector3.Distance(Place, goal);
        detour = Enumerable.Range(0, 20).Select(_ => Ground.Any(Chance)).Cast<Vector3?>().FirstOrDefault(p =>
            Vector3.Distance(p!.Value, goal) is var rest && rest > direct * 0.3f && rest < direct * 0.7f && Vector3.Distance(Place, p.Value) + rest < direct * 1.35f);
    }

    /// <summary>Changes between posts from which he sees the place, kneels at them, and looks where the others come from.</summary>
    void Guard(Vector3 place)
    {
        if (clue is { } heard && Vector3.Distance(heard, place) < Leash * 2)
        {
            Crouch(false);
            legs.GoTo(heard);
            (restsUntil, purpose) = (now, place);
        }

        clue = null;
        if (WantsToWalk && purpose == place)
        {
            restsUntil = Math.Max(restsUntil, now + Between(1.5f, 4));
            return;
        }

        if (now < restsUntil && purpose == place)
        {
            Crouch(body.Seat.Slot / 2 % 2 == 0);
            return;
        }

        Crouch(false);
        (purpose, watched) = (place, arena.PlacesOf(body.Team.OtherTeam()) is [var first, ..] ? first.Position : place);
        // He looks at the top of a bomb's target.
        var (eyes, top) = (new Vector3(0, 1.5f, 0), new Vector3(0, 2, 0));
        legs.GoTo(Enumerable.Range(0, 8).Select(_ => Ground.Near(place, Leash, Chance)).FirstOrDefault(p => arena.Solids!.IsClear(p + eyes, place + top), place));
    }
}
