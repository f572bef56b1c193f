using System.Numerics;

namespace Ironveil.Server;

// What survival means to the computer players.
public sealed partial class SurvivalRules
{
    /// <summary>Metres within which a knife is worth drawing, and somebody hidden is found out.</summary>
    const float KnifeRange = 2.5f, Arm = 4;

    /// <summary>Seconds at the start in which they only defend themselves, and after which few of them are to be left.</summary>
    const float Truce = 40, Showdown = 400;

    /// <summary>Half way through most matches, in seconds. From then on computer players look for people who hide.</summary>
    const float HuntStart = 160;

    /// <summary>Seconds in one place that count as hiding.</summary>
    const float HidingTime = 60;

    readonly Dictionary<Fighter, Scavenger> scavengers = [];

    /// <summary>Computer players who look for somebody who hides.</summary>
    readonly Dictionary<Fighter, Survivor> hunters = [];

    double Seconds => Match.Loop.Time - start;

    void LetThink()
    {
        foreach (var survivor in Remaining.Where(s => s.Body.Player.IsComputer).ToList())
        {
            if (!scavengers.TryGetValue(survivor.Body, out var mind))
                scavengers[survivor.Body] = mind = new Scavenger(this, survivor);

            mind.Think();
        }

        ChooseHunters();
    }

    /// <summary>For each person who hides, the nearest computer player with a gun.</summary>
    void ChooseHunters()
    {
        hunters.Clear();
        foreach (var person in Remaining.Where(s => !s.Body.Player.IsComputer))
        {
            person.NoteMove();
            if (IsHiding(person) && person.Body.Position is { } place && NearestGunman(place) is { } hunter)
                hunters[hunter] = person;
        }
    }

    bool IsHiding(Survivor person) => Seconds > HuntStart && person.StayTime > HidingTime;

    Fighter? NearestGunman(Vector3 place) => Remaining.Where(s => s is { IsArmed: true, Body: { Player.IsComputer: true, IsAlive: true, Position: not null } })
        .MinBy(s => Vector3.Distance(s.Body.Position!.Value, place))?.Body;

    public override Errand? ErrandOf(Fighter soldier)
    {
        var errand = scavengers.GetValueOrDefault(soldier)?.Errand;
        var isHunter = hunters.TryGetValue(soldier, out var prey) && errand is not { IsUrgent: true };
        return isHunter && prey!.Body.Position is { } place ? new Errand(place, IsUrgent: false) : errand;
    }

    public override WeaponKind? WeaponOf(Fighter soldier) => Of(soldier)?.Guns[0].Kind ?? Of(soldier)?.Guns[1].Kind ?? Match.Server.Server.Catalogue.Knife;

    public override ushort? VehicleOf(Fighter fighter) => Cars.DrivenBy(fighter)?.Id;

    public override IReadOnlyList<Obstacle> Obstacles => Cars.All;

    public override bool Covers(Fighter target, Vector3 eye, Vector3 point) => Cars.All.Any(car => car.Driver != target && car.Meets(eye, point) && !car.Holds(eye));

    public override bool IsHeld(Fighter soldier) => Of(soldier)?.Has(SurvivorItemType.Stuning) == true;

    /// <summary>
    /// They start no fight while fewer are left than the time asks for: else the match would be over before its zone closes.
    /// A person who has won some gets his breath back that way.
    /// </summary>
    public override bool MayFight(Fighter soldier, Fighter enemy)
    {
        if (Of(soldier) is not { } own || Of(enemy) is not { } other)
            return false;

        var distance = Vector3.Distance(soldier.Position ?? default, enemy.Position ?? default);
        var isHidden = other.Has(SurvivorItemType.Stealth) || other.Has(SurvivorItemType.Scarecrow);
        if (!own.IsArmed && distance > KnifeRange || isHidden && distance > Arm)
            return false;

        if (soldier.HitBy.Contains(enemy) || hunters.GetValueOrDefault(soldier) == other)
            return true;

        var progress = (float)(Seconds - Truce) / (Showdown - Truce);
        var surplus = Remaining.Count() - survivors.Count * (1 - progress);
        return progress > 0 && (enemy.Player.IsComputer ? surplus > 1 : surplus > 0 && MayProvoke(other, distance, progress));
    }

    /// <summary>
    /// While they spare each other, a person would be everybody's only target. So just the nearest one takes him on, at first
    /// only from close by, and not before he has had time to find a gun.
    /// </summary>
    bool MayProvoke(Survivor person, float distance, float progress)
    {
        const float firstRange = 12, lastRange = 110, unarmedGrace = 0.15f;
        var place = person.Body.Position ?? default;
        return distance < float.Lerp(firstRange, lastRange, progress)
            && (person.IsArmed || progress > unarmedGrace)
            && !Remaining.Any(s => s is { IsArmed: true, Body: { Player.IsComputer: true, Position: { } there } } && Vector3.Distance(there, place) < distance);
    }

    /// <summary>They watch each person who comes close, whether they may fight him or not.</summary>
    public override bool IsThreat(Fighter soldier, Fighter enemy) => !enemy.Player.IsComputer && Of(soldier) is { IsArmed: true };

    /// <summary>People need time to find their way about: until then they are fought slowly and badly, unless they hide.</summary>
    public override float SharpnessAgainst(Fighter enemy)
    {
        const float first = 0.25f, warmUp = 120;
        if (enemy.Player.IsComputer || Of(enemy) is { } person && IsHiding(person))
            return 1;

        return float.Lerp(first, 1, Math.Clamp((float)(Seconds - warmUp) / (Showdown - warmUp), 0, 1));
    }

    /// <summary>
    /// Computer players are as good as a newcomer, who has one life here and would lose it in every second duel. So their
    /// hits on a person count for little at first and for most at the showdown, but fully against a person who hides. No
    /// single hit kills without warning.
    /// </summary>
    int Soften(int damage, Survivor person)
    {
        const int hardestHit = 80;
        const float firstShare = 0.2f, lastShare = 0.75f;
        var share = IsHiding(person) ? 1 : float.Lerp(firstShare, lastShare, Math.Min((float)Seconds / Showdown, 1));
        return (int)MathF.Ceiling(Math.Min(damage, hardestHit) * share);
    }
}
