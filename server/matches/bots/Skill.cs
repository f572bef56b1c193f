namespace Ironveil.Server;

/// <summary>
/// How good a player is. A bot's skill depends on its rank and number, so it is the same in every match. Only solo
/// matches change it, see <see cref="FreeForAllRules.SkillOf"/>.
/// </summary>
/// <param name="Level">
/// 0 for the weakest bot, 1 for the strongest. Players can be below or above that, and also bots in solo matches.
/// </param>
public readonly record struct Skill(float Level)
{
    const float BestRank = 44;

    /// <summary>
    /// A team with one player who is one level better than the opponents ends a match with this lead: kills minus
    /// deaths, divided by the average number of deaths per player. Measured in matches among bots.
    /// </summary>
    const float LeadPerLevel = 1.5f;

    /// <summary>Seconds from seeing an enemy to the first shot.</summary>
    public float ReactionTime => float.Lerp(1.05f, 0.35f, Level);

    /// <summary>The share of shots that hit an enemy who stands upright and still at close range.</summary>
    public float Aim => float.Lerp(0.13f, 0.42f, Level);

    /// <summary>The share of hits that are head shots.</summary>
    public float HeadshotShare => float.Lerp(0.02f, 0.12f, Level);

    /// <summary>The turning speed in degrees per second.</summary>
    public float TurnSpeed => float.Lerp(240, 480, Level);

    /// <summary>How far throws miss their target at most, in metres.</summary>
    public float ThrowError => float.Lerp(4.5f, 1.5f, Level);

    public static Skill Of(Account account) => account.IsBot ? OfBot(account) : new Skill(account.Level);

    /// <summary>What kills and deaths in a match say about a player, against these opponents.</summary>
    public static Skill FromMatch(Fighter fighter)
    {
        var players = fighter.Match.Players.ToList();
        var opponents = players.Where(fighter.IsEnemy).Select(f => Of(f.Player.Account).Level);
        var usualDeaths = Math.Max(1, players.Average(f => (float)f.Deaths));
        var lead = (fighter.Kills - fighter.Deaths) / usualDeaths;
        return new Skill(opponents.DefaultIfEmpty(Of(fighter.Player.Account).Level).Average() + lead / LeadPerLevel);
    }

    /// <summary>
    /// Most of a bot's level comes from its rank. The account number adds the rest, so that bots of the same rank
    /// differ.
    /// </summary>
    static Skill OfBot(Account account)
    {
        const float maxByRank = 0.65f, perHundredth = 0.0035f;
        // Looks random, but is always the same for an account.
        var hundredths = account.Number * 37 % 100;
        var level = maxByRank * MathF.Sqrt(account.Rank / BestRank) + hundredths * perHundredth;
        return new Skill(Math.Clamp(level, 0, 1));
    }
}
