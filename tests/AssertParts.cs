using System.Runtime.CompilerServices;

namespace Ironveil.Tests;

/// <summary>Compares long tuples. The message of a failure names the parts that differ.</summary>
static class AssertParts
{
    /// <param name="parts">The tuple as it is written in the test, which provides the names.</param>
    public static void Equal<T>(T expected, T actual,
        [CallerArgumentExpression(nameof(actual))] string parts = "") where T : ITuple
    {
        if (Record.Exception(() => Assert.Equal(expected, actual)) is null)
            return;

        var names = Split(parts);
        var faults = Enumerable.Range(0, expected.Length)
            .Where(i => !Equals(expected[i], actual[i]))
            .Select(i => $"{names[i]}: expected {expected[i] ?? "null"}, found {actual[i] ?? "null"}");
        Assert.Fail(string.Join('\n', faults));
    }

    /// <summary>Splits the text of a tuple at its commas, except those inside brackets or texts.</summary>
    static List<string> Split(string tuple)
    {
        var parts = new List<string>();
        var depth = 0;
        var start = 1;
        var isText = false;
        for (var i = 0; i < tuple.Length; i++)
        {
            if (tuple[i] == '"')
                isText = !isText;
            else if (isText)
                continue;
            else if (tuple[i] is '(' or '[' or '{')
                depth++;
            else if (tuple[i] is ')' or ']' or '}')
                depth--;

            // The end of the tuple, or of one of its parts.
            if (depth == 0 || depth == 1 && tuple[i] == ',')
            {
                parts.Add(tuple[start..i].Trim());
                start = i + 1;
            }
        }

        return parts;
    }
}
