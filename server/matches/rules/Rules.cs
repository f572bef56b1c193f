using System.Numerics;
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>The rules of a mode: what scores, who respawns, and when the match is over.</summary>
public abstract class Rules(Match match)
{
    static readonly TimeSpan RespawnDelay = TimeSpan.FromSeconds(StatusSystem.ReviveTime);

    protected Match Match => match;

    /// <summary>True while nobody can be harmed.</summary>
    public virtual bool IsPaused => false;

    /// <summary>Starts at 1, and stays there in modes without rounds.</summary>
    public int Round { get; protected set; } = 1;

    /// <summary>The objective that red attacks and blue defends, if any.</summary>
    public virtual Objective? Objective => null;

    public static Rules For(Match match) => match.Mode switch
    {
        EGameModeType.MODETYPE_SURVIVOR => new SurvivalRules(match),
        var mode when mode.HasRounds() => new RoundRules(match),
        var mode when mode.HasPoints() => new PointRules(match),
        _ => new FreeForAllRules(match),
    };

    /// <summary>True if the match can't start before the map is loaded.</summary>
    public virtual bool NeedsArena => false;

    /// <summary>Called when the match starts, before anybody is told.</summary>
    public virtual void Start()
    {
    }

    /// <summary>Tells a player what is needed before playing.</summary>
    public virtual void SendSetup(Fighter fighter)
    {
    }

    /// <summary>Called when a player has taken the weapon of a dead one.</summary>
    public virtual void TookWeapon(Fighter fighter, string weapon)
    {
    }

    /// <summary>Called when a player has fired.</summary>
    public virtual void Fired(Fighter shooter)
    {
    }

    /// <summary>Called for each shot of a player that has hit nobody.</summary>
    /// <param name="impact">Zero for a shot into the sky.</param>
    public virtual void Missed(Fighter shooter, Vector3 direction, Vector3 impact)
    {
    }

    /// <summary>The actual damage of a hit.</summary>
    public virtual int AdjustDamage(Fighter attacker, Fighter target, int damage, string weapon) => damage;

    /// <summary>
    /// Applies a hit to a target that isn't a player. Returns its remaining hit points, or null if it doesn't exist.
    /// </summary>
    public virtual int? HitObject(Fighter attacker, ushort target, int damage) => null;

    /// <summary>
    /// The vehicle that a player is in. It is hit instead of the player. The server needs this for the shots and
    /// grenades of bots; the clients of players report hits on vehicles themselves.
    /// </summary>
    public virtual ushort? VehicleOf(Fighter fighter) => null;

    /// <summary>Called when a player has reported a new position on foot.</summary>
    public virtual void Walked(Fighter fighter)
    {
    }

    public virtual IReadOnlyList<Obstacle> Obstacles => [];

    /// <summary>Returns whether an obstacle hides a point of a player from an eye.</summary>
    public virtual bool IsCovered(Fighter target, Vector3 eye, Vector3 point) => false;

    /// <summary>
    /// Called when a player has no hit points left. Returns true if the player doesn't die and the rules handle the
    /// rest.
    /// </summary>
    public virtual bool PreventsDeath(Fighter killer, Fighter dead, string weapon) => false;

    /// <summary>The weapon that a bot uses now.</summary>
    public virtual WeaponKind? WeaponOf(Fighter bot) => match.MainWeapon(bot);

    /// <summary>How much better than usual the bots of this match are, see <see cref="Account.SoloChallenge"/>.</summary>
    public virtual float Challenge => 0;

    /// <summary>How good a bot is in this match.</summary>
    public virtual Skill SkillOf(Fighter bot) => Skill.Of(bot.Player.Account);

    /// <summary>The place where a bot has to go, or null if it can choose.</summary>
    public virtual BotTask? TaskOf(Fighter bot) => null;

    /// <summary>Returns whether a bot can't do anything at the moment.</summary>
    public virtual bool IsStunned(Fighter bot) => false;

    /// <summary>Returns whether a bot may attack a visible enemy.</summary>
    public virtual bool MayFight(Fighter bot, Fighter enemy) => true;

    /// <summary>Returns whether a bot is wary of an enemy nearby, even one that it may not attack.</summary>
    public virtual bool IsThreat(Fighter bot, Fighter enemy) => false;

    /// <summary>How fast and accurately a bot fights this enemy, as a share of its skill.</summary>
    public virtual float EffortAgainst(Fighter enemy) => 1;

    /// <summary>Called when the clock shows 0:00.</summary>
    public virtual void TimeUp() => match.Finish();

    /// <summary>Called when a player has died, after the kill and death were counted and sent.</summary>
    public virtual void Killed(Fighter killer, Fighter dead) => match.Loop.After(RespawnDelay, () =>
    {
        if (match.IsRunning && match.Fighters.Contains(dead))
            match.Revive([dead]);
    });

    /// <summary>Called when a player has left the running match.</summary>
    public virtual void PlayerLeft(Fighter gone)
    {
    }

    /// <summary>Called when a late joiner has loaded the map.</summary>
    public virtual void PlayerJoined(Fighter late)
    {
    }

    /// <summary>Checks whether a round or the match is decided, after a death or when a player has left.</summary>
    public void Check()
    {
        if (match.HasOpponents())
            CheckGoal();
        else
            match.Finish();
    }

    /// <summary>Ends the round or the match if a team or player has reached its goal.</summary>
    protected abstract void CheckGoal();

    /// <summary>Tells a late joiner the score.</summary>
    public virtual void SendState(Fighter fighter)
    {
    }

    /// <summary>Handles an unread datagram that only some modes know.</summary>
    public virtual void Handle(Fighter sender, Packet packet) => Objective?.Handle(sender, packet);

    public abstract eResultType OutcomeOf(Fighter fighter);

    /// <summary>The number of supply keys that a player has won: one for every five kills.</summary>
    public virtual int KeysOf(Fighter fighter)
    {
        const int killsForKey = 5;
        return fighter.Kills / killsForKey;
    }

    /// <summary>
    /// The reward without any bonus. The client calculates it too, and <see cref="RewardArea"/> pays what the client
    /// reports, but never more than this with the player's bonuses.
    /// </summary>
    public virtual MatchReward RewardOf(Fighter fighter)
    {
        // A long match pays more. The client's clock may be a few seconds ahead, and runs until it receives the result.
        // So the client may already pay for a long match.
        const float clockError = 7;
        var deaths = fighter.Player.Account.Has(Perk.NoDeathPenalty) ? 0 : fighter.Deaths;
        return MatchReward.Of(new MatchStats(match.Mode, match.Players.Count(), RankOf(fighter),
            fighter.Kills, deaths)
        {
            Suicides = fighter.Suicides,
            RoundsWon = fighter.RoundsWon,
            Missions = fighter.Missions,
            Round = Round,
            SecondsLeft = match.SecondsLeft - clockError,
        });
    }

    /// <summary>The rank within the team by kills. Players with equal kills share a rank.</summary>
    public virtual int RankOf(Fighter fighter) =>
        1 + match.Players.Count(f => f.Team == fighter.Team && f.Kills > fighter.Kills);
}
