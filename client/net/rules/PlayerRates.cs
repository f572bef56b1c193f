namespace Ironveil.Client;

/// <summary>How well a player plays, worked out of what was counted. Shares are percent.</summary>
/// <param name="GoodHits">Share of the hits that went to head or chest.</param>
/// <param name="Survived">Share of the rounds that the player survived.</param>
public readonly record struct PlayerRates(byte Wins, float KillsPerDeath, byte GoodHits, byte Survived)
{
    public static PlayerRates Of(int wins, int losses, int kills, int deaths, uint hits, uint goodHits, uint rounds, uint survived) => new(
        wins <= 0 ? (byte)0 : (byte)MathF.Round(wins / ((float)wins + losses) * 100),
        deaths <= 0 ? kills : (float)kills / deaths,
        Percent(goodHits, hits),
        Percent(survived, rounds));

    static byte Percent(uint part, uint whole) => whole == 0 ? (byte)0 : (byte)(part * 100f / whole);
}
