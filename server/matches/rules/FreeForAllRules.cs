using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Free-for-all: the first player with enough kills wins.</summary>
public sealed class FreeForAllRules(Match match) : Rules(match)
{
    protected override void CheckGoal()
    {
        if (Match.Players.Any(f => f.Kills >= Match.Goal))
            Match.Finish();
    }

    public override eResultType OutcomeOf(Fighter fighter)
    {
        if (RankOf(fighter) > 1)
            return eResultType.Lose;

        var isTie = Match.Players.Any(f => f != fighter && f.Kills == fighter.Kills);
        return isTie ? eResultType.Draw : eResultType.Win;
    }
}
