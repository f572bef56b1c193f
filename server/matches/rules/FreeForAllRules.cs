using Ironveil.Client;

namespace Ironveil.Server;

/// <summary>Free-for-all: the first player with enough kills wins.</summary>
public sealed class FreeForAllRules(Match match) : Rules(match)
{
    /// <summary>
    /// The level of all bots against somebody who always wins. They then react after a quarter of a second, like a very
    /// good player.
    /// </summary>
    const float BestLevel = 1.15f;

    /// <summary>The level of all bots against somebody who always loses, as at a first computer game.</summary>
    const float WorstLevel = -0.2f;

    protected override void CheckGoal()
    {
        if (Match.Players.Any(f => f.Kills >= Match.Goal))
            Match.Finish();
    }

    /// <summary>
    /// There are no teams to make even. Instead, all bots play better against people who win often. Among several, the
    /// one who wins least counts, so that nobody meets better bots because of a friend.
    /// </summary>
    public override float Challenge => Match.Players
        .Where(f => !f.Player.IsBot)
        .Select(f => f.Player.Account.SoloChallenge)
        .DefaultIfEmpty(0)
        .Min();

    public override Skill SkillOf(Fighter bot)
    {
        var extreme = Challenge > 0 ? BestLevel : WorstLevel;
        return new Skill(float.Lerp(base.SkillOf(bot).Level, extreme, MathF.Abs(Challenge)));
    }

    /// <summary>
    /// Leaving while somebody else leads counts as a defeat. Otherwise, somebody who gives up every difficult match
    /// would never get easier ones.
    /// </summary>
    public override void PlayerLeft(Fighter gone)
    {
        if (gone is { IsSpectator: false, Player.IsBot: false } && RankOf(gone) > 1)
            gone.Player.Account.LowerSoloChallenge();
    }

    public override eResultType OutcomeOf(Fighter fighter)
    {
        if (RankOf(fighter) > 1)
            return eResultType.Lose;

        var isTie = Match.Players.Any(f => f != fighter && f.Kills == fighter.Kills);
        return isTie ? eResultType.Draw : eResultType.Win;
    }
}
