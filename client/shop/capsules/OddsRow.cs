using System.Globalization;

namespace Ironveil.Client;

/// <summary>A row on a page of odds: a prize and its chance, or a heading.</summary>
public sealed class OddsRow : Component
{
    public readonly record struct Line(string Name, string Chance, Rarity Rarity = Rarity.Normal,
        bool IsHeading = false);

    public Text prize = null!;
    public Text chance = null!;

    /// <summary>For example "12.5 %".</summary>
    public static string Percent(int part, int total) =>
        (100.0 * part / total).ToString("0.0#", CultureInfo.InvariantCulture) + " %";

    public void Show(Line line)
    {
        prize.Value = line.Name;
        chance.Value = line.Chance;
        prize.Style = line.IsHeading ? "cardName" : "label";
        chance.Style = line.IsHeading ? "column" : "figures";
        prize.Color = RewardCard.ColorOf(line.Rarity);
    }
}
