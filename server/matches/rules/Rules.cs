using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>What makes a kind of match: what scores, who comes back, and when it is over.</summary>
public abstract class Rules(Match match)
{
    static readonly TimeSpan RespawnDelay = TimeSpan.FromSeconds(5);

    protected Match Match => match;

    /// <summary>Nobody is harmed.</summary>
    public virtual bool IsPause => false;

    /// <summary>From 1; where there are no rounds it stays so.</summary>
    public int Round { get; protected set; } = 1;

    /// <summary>What red attacks and blue defends, if anything.</summary>
    public virtual Objective? Objective => null;

    public static Rules For(Match match) => match.Mode switch
    {
        EGameModeType.MODETYPE_SURVIVOR => new SurvivalRules(match),
        var mode when mode.HasRounds() => new RoundRules(match),
        var mode when mode.HasPoints() => new PointRules(match),
        _ => new AloneRules(match),
    };

    /// <summary>The match waits until the map is read.</summary>
    public virtual bool NeedsArena => false;

    /// <summary>The match begins; nobody has heard of it yet.</summary>
    public virtual void Start()
    {
    }

    /// <summary>Tells somebody what he has to know before he may play.</summary>
    public virtual void Greet(Fighter fighter)
    {
    }

    public virtual void Fired(Fighter shooter)
    {
    }

    /// <summary>What a hit really takes.</summary>
    public virtual int Weigh(Fighter attacker, Fighter target, int damage, string weapon) => damage;

    /// <summary>A hit to what is no fighter; gives what it has left, or null when there is no such thing.</summary>
    public virtual int? HitThing(Fighter attacker, ushort target, int damage) => null;

    /// <summary>What he sits in: it takes the shots and grenades of computer players in his place, as it does those of people.</summary>
    public virtual ushort? VehicleOf(Fighter fighter) => null;

    public virtual IReadOnlyList<Obstacle> Obstacles => [];

    /// <summary>An obstacle stands between an eye and a point of somebody.</summary>
    public virtual bool Covers(Fighter target, Vector3 eye, Vector3 point) => false;

    /// <summary>Somebody has no hit points left. True when that is no death, and these rules see to him.</summary>
    public virtual bool Spares(Fighter killer, Fighter dead, string weapon) => false;

    /// <summary>What a computer player fights with now.</summary>
    public virtual WeaponKind? WeaponOf(Fighter soldier) => match.MainWeapon(soldier);

    /// <summary>Where he has to go; null leaves that to him.</summary>
    public virtual Errand? ErrandOf(Fighter soldier) => null;

    /// <summary>He can do nothing at all.</summary>
    public virtual bool IsHeld(Fighter soldier) => false;

    /// <summary>Whether he takes on an enemy whom he sees.</summary>
    public virtual bool MayFight(Fighter soldier, Fighter enemy) => true;

    /// <summary>Whether a computer player is wary of an enemy nearby, even one it may not attack.</summary>
    public virtual bool IsThreat(Fighter soldier, Fighter enemy) => false;

    /// <summary>How fast and exactly a computer player fights this enemy, as a share of its skill.</summary>
    public virtual float SharpnessAgainst(Fighter enemy) => 1;

    /// <summary>The clock shows 0:00.</summary>
    public virtual void TimeUp() => match.Finish();

    /// <summary>Somebody has died; kill and death are counted and told.</summary>
    public virtual void Killed(Fighter killer, Fighter dead) => match.Loop.After(RespawnDelay, () =>
    {
        if (match.IsRunning && match.Fighters.Contains(dead))
            match.Revive([dead]);
    });

    /// <summary>Somebody is gone from the running match.</summary>
    public virtual void Left(Fighter gone)
    {
    }

    /// <summary>Looks whether something is decided: after deaths, and when somebody has left.</summary>
    public void Check()
    {
        var players = match.Players.ToList();
        if (players.Count == 0 || !players.Exists(players[0].IsEnemy))
            match.Finish();
        else
            CheckGoal();
    }

    protected abstract void CheckGoal();

    /// <summary>Tells somebody who comes into the running match what these rules have come to.</summary>
    public virtual void TellSoFar(Fighter fighter)
    {
    }

    /// <summary>A datagram that not every kind of match knows, unread.</summary>
    public virtual void Take(Fighter sender, Packet packet) => Objective?.Take(sender, packet);

    public abstract eResultType OutcomeOf(Fighter fighter);

    /// <summary>Without any bonus.</summary>
    public virtual MatchReward RewardOf(Fighter fighter)
    {
        // The client's clock may be some seconds ahead, and runs on until it has the result.
        const float clockError = 7;
        var deaths = fighter.Player.Account.Has(Perk.NoDeathPenalty) ? 0 : fighter.Deaths;
        return MatchReward.Of(new MatchFigures(match.Mode, match.Players.Count(), PlaceOf(fighter), fighter.Kills, deaths)
        {
            Suicides = fighter.Suicides,
            RoundsWon = fighter.RoundsWon,
            Missions = fighter.Missions,
            Round = Round,
            SecondsLeft = match.SecondsLeft - clockError,
        });
    }

    /// <summary>In his team, by kills; equal ones share a place.</summary>
    public virtual int PlaceOf(Fighter fighter) => 1 + match.Players.Count(f => f.Team == fighter.Team && f.Kills > fighter.Kills);
}
