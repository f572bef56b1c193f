namespace Ironveil.Client;

/// <summary>A player's performance, computed from the counted values. Rates are percentages.</summary>
/// <param name="GoodHits">The percentage of hits to the head or chest.</param>
/// <param name="Survived">The percentage of rounds that the player survived.</param>
public readonly record struct PlayerRates(byte Wins, float KillsPerDeath, byte GoodHits, byte Survived)
{
    public static PlayerRates Of(int wins, int losses, int kills, int deaths, uint hits, uint goodHits,
        uint rounds, uint survived)
    {
        var winRate = wins <= 0 ? 0 : MathF.Round(wins / ((float)wins + losses) * 100);
        var killsPerDeath = deaths <= 0 ? kills : (float)kills / deaths;
        return new PlayerRates((byte)winRate, killsPerDeath, Percent(goodHits, hits), Percent(survived, rounds));
    }

    static byte Percent(uint part, uint whole) => whole == 0 ? (byte)0 : (byte)(part * 100f / whole);
}
