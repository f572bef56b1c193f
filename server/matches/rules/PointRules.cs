namespace Ironveil.Server;

/// <summary>Each kill gives the team points. The first team with enough points wins.</summary>
public sealed class PointRules(Match match) : TeamRules(match)
{
    const int PointsForKill = 5;

    public override void Killed(Fighter killer, Fighter dead)
    {
        if (killer.IsEnemy(dead))
            Scores[killer.Team] += PointsForKill;

        base.Killed(killer, dead);
    }

    protected override void CheckGoal()
    {
        if (IsGoalReached)
            Match.Finish();
    }
}
