/*
 * Keeps one score per team and derives the goal test, a late joiner's update and the outcome from
 * it; subclasses decide in CheckGoal what reaching the goal ends.
 */
using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Red against blue. The team with the higher score wins.</summary>
public abstract class TeamRules(Match match) : Rules(match)
{
    /// <summary>The rounds won, or the points.</summary>
    protected Dictionary<eTEAMFLAG, int> Scores { get; } = new() { [eTEAMFLAG.REDTEAM] = 0, [eTEAMFLAG.BLUETEAM] = 0 };

    protected bool IsGoalReached => Scores.Values.Max() >= Match.Goal;

    public int ScoreOf(eTEAMFLAG team) => Scores[team];

    public override void SendState(Fighter fighter) =>
        Match.Server.Send([fighter], NG_GAME_PROTOCOL_ALL_AROUND_ACK, p =>
    {
        p.Write((byte)ALLAROUND_PACKET_ID.TEAMWIN_DATA_FOR_NEWUSER);
        p.Write(fighter.Id);
        // Blue goes before red, and nothing in the packet labels them, so the order matters.
        p.WriteInts(Scores[eTEAMFLAG.BLUETEAM], Scores[eTEAMFLAG.REDTEAM]);
    });

    public override eResultType OutcomeOf(Fighter fighter)
    {
        // An empty enemy side outranks the score: red, behind 3 to 5, still wins once the last
        // blue player is gone.
        var hasOpponentLeft = !Match.Players.Any(fighter.IsEnemy);
        var lead = Scores[fighter.Team] - Scores[fighter.Team.OtherTeam()];
        if (hasOpponentLeft || lead > 0)
            return eResultType.Win;

        return lead < 0 ? eResultType.Lose : eResultType.Draw;
    }
}
