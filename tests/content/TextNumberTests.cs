using System.Text.RegularExpressions;

namespace Ironveil.Tests;

/// <summary>Checks that the text table contains every text that templates and client code refer to by number.</summary>
public partial class TextNumberTests : EngineFixture
{
    /// <summary>Nearly all texts have a number in this range. docs/code.md lists the range of each feature.</summary>
    const int FirstText = 1100, LastText = 8099;

    static IEnumerable<string> Files(string folder, string pattern) =>
        Directory.EnumerateFiles(Path.Combine(Assets.BuiltIn.Folder, folder), pattern, SearchOption.AllDirectories);

    [Fact]
    public void Texts_used_in_templates_and_code_exist()
    {
        var used = new HashSet<(string File, int Id)>();
        foreach (var file in Files(".", "*.xml"))
            used.UnionWith(Ids(InTemplate(), File.ReadAllText(file)).Select(id => (file, int.Parse(id))));

        foreach (var file in Files("../client", "*.cs"))
            used.UnionWith(InCode(File.ReadAllText(file)).Select(id => (file, id)));

        var texts = Assets.Load<TextAsset>("CSV/Language")!.Text
            .Split('\n')
            .Select(l => CSVManager.ToInt(l.Split(',')[0]))
            .ToHashSet();

        Assert.True(used.Count > 100, "the patterns below find too few texts");
        var unknown = used.Where(text => !texts.Contains(text.Id));
        var report = string.Join('\n',
            unknown.Select(text => $"{Path.GetFileName(text.File)}: unknown text {text.Id}"));
        Assert.True(report == "", report + "\n(A constant that means no text can be written with a separator: 1_234.)");
    }

    /// <summary>
    /// The text numbers in the code: those in calls that take a text, either as a number or as a constant, and other
    /// constants that are probably text numbers.
    /// </summary>
    static IEnumerable<int> InCode(string code)
    {
        var arguments = Ids(InCall(), code).ToHashSet();
        foreach (var number in arguments.Where(a => char.IsAsciiDigit(a[0])))
            yield return int.Parse(number);

        foreach (Match constant in Constants().Matches(code))
        {
            var names = constant.Groups["name"].Captures;
            var values = constant.Groups["value"].Captures;
            for (var i = 0; i < names.Count; i++)
            {
                var name = names[i].Value;
                var value = int.Parse(values[i].Value);
                if (arguments.Contains(name) || IsProbablyText(name, value))
                    yield return value;
            }
        }
    }

    /// <summary>In the range of the texts there are also sizes and limits, which are round, and items.</summary>
    static bool IsProbablyText(string name, int value)
    {
        if (value is < FirstText or > LastText)
            return false;

        var isRound = value % 10 == 0 || value % 64 == 0;
        return NameOfText().IsMatch(name) || !isRound && !IsItem(value);
    }

    static bool IsItem(int number) =>
        new[] { CSVManager.CSVList.Webitems, CSVManager.CSVList.Equipitems }.Any(table =>
            CSVManager.instance.GetCSV(table)!.Exists(r => r.GetInt("CID") == number));

    static IEnumerable<string> Ids(Regex pattern, string text) =>
        pattern.Matches(text).SelectMany(m => m.Groups["id"].Captures).Select(c => c.Value);

    [GeneratedRegex("\\b(?:text|tip)=\"(?<id>\\d+)\"")]
    private static partial Regex InTemplate();

    /// <summary>Matches GetText(18), OpenTextUI(Texts.Notice, 2045, …) and the like.</summary>
    [GeneratedRegex(@"\b(?:GetText|GetLanguageText)\((?<id>\w+)[,)]|\b(?:OpenTextUI|OpenNoticeUI)\((?:(?<id>\w+)|[\w.]+), (?:(?<id>\w+)[,)])?")]
    private static partial Regex InCall();

    [GeneratedRegex(@"\bconst int(?:,?\s+(?<name>\w+) = (?<value>\d+)\b)+")]
    private static partial Regex Constants();

    [GeneratedRegex("(text|title|caption)$", RegexOptions.IgnoreCase)]
    private static partial Regex NameOfText();
}
