using System.Globalization;
using System.Text.RegularExpressions;
using Ironveil.Server;

namespace Ironveil.Tests;

/// <summary>Compares the numbers in the texts of the game with what really happens.</summary>
static partial class PromisedNumbers
{
    /// <summary>Checks that a text contains these numbers in each language.</summary>
    public static void AssertIn(int text, params int[] numbers)
    {
        var row = Table.Read("Language").First(r => r["id"] == text.ToString(CultureInfo.InvariantCulture));
        foreach (var language in (string[])["English", "Thai", "Filipino"])
            AssertIn(row[language], numbers);
    }

    public static void AssertIn(string text, params int[] numbers)
    {
        var found = Numbers().Matches(text).Select(match => int.Parse(match.Value));
        Assert.True(!numbers.Except(found).Any(), $"\"{text}\" should say {string.Join(", ", numbers)}");
    }

    [GeneratedRegex(@"\d+")]
    private static partial Regex Numbers();
}
