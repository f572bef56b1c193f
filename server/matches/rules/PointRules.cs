using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Each kill gives the team points. The first team with enough points wins.</summary>
public sealed class PointRules(Match match) : TeamRules(match)
{
    public override void Killed(Fighter killer, Fighter dead)
    {
        if (killer.IsEnemy(dead))
            Scores[killer.Team] += WinConditions.PointsForKill;

        base.Killed(killer, dead);
    }

    protected override void CheckGoal()
    {
        if (IsGoalReached)
            Match.Finish();
    }
}
