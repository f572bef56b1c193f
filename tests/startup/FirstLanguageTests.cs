/*
 * Checks how the first language is chosen from the system's variables, and that a later choice by
 * the player stays. Each case sets the variables, calls FirstLanguage.Choose twice with a change
 * of the option in between, and Dispose restores the variables, which belong to the whole process.
 */
using Ironveil.Game;
using static Ironveil.Client.TLanguageManager;

namespace Ironveil.Tests;

/// <summary>The language in which the game starts for the first time.</summary>
public class FirstLanguageTests : EngineFixture
{
    static readonly string[] Variables = ["LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"];

    /// <summary>
    /// Read by a field initializer, so before any constructor or test changes them. Variables that
    /// don't exist give null.
    /// </summary>
    readonly string?[] before = Array.ConvertAll(Variables, Environment.GetEnvironmentVariable);

    /// <summary>The values are those of LANGUAGE, LC_ALL and LANG.</summary>
    [Theory]
    [InlineData(null, null, "th_TH.UTF-8", Language.Thai)]
    [InlineData("", "fil_PH", "en_US.UTF-8", Language.Filipino)]
    [InlineData("th:en", null, "en_US.UTF-8", Language.Thai)]
    [InlineData("en_US:en", null, "th_TH.UTF-8", Language.English)]
    [InlineData(null, null, "fi_FI.UTF-8", Language.English)]
    [InlineData(null, null, "C.UTF-8", Language.English)]
    [InlineData(null, null, null, Language.English)]
    public void The_first_start_uses_the_systems_language_and_later_ones_the_players(string? languages, string? all,
        string? standard, Language expected)
    {
        // It has no such variables.
        if (OperatingSystem.IsWindows())
            return;

        // The values are matched to Variables by position. LC_MESSAGES is cleared, so that the
        // machine's own value can't decide.
        Set([languages, all, null, standard]);
        // The whole language code counts: fil_PH gives Filipino, but fi_FI gives English, the
        // language for everything unknown.
        FirstLanguage.Choose();
        Assert.Equal((int)expected, Game_Optione.instance.LanguageValue);

        // Has to differ from the expected language, or a second Choose that overwrites the option
        // would go unnoticed.
        var other = expected == Language.Thai ? Language.English : Language.Thai;
        Game_Optione.instance.LanguageValue = (int)other;
        FirstLanguage.Choose();
        Assert.Equal((int)other, Game_Optione.instance.LanguageValue);
    }

    static void Set(string?[] values)
    {
        // A null value removes the variable.
        foreach (var (name, value) in Variables.Zip(values))
            Environment.SetEnvironmentVariable(name, value);
    }

    public override void Dispose()
    {
        Set(before);
        base.Dispose();
    }
}
