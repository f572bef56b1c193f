namespace Ironveil.Game;

/// <summary>
/// At the first start, the game takes the system's language if it has it. Players can only change it in the lobby's
/// options, which they reach after the tutorial.
/// </summary>
static class FirstLanguage
{
    /// <summary>Call this before anything reads an option, which creates the file with the default language.</summary>
    public static void Choose()
    {
        if (Game_Optione.HasFile)
            return;

        var language = JavaPlugin.instance.GetContryLanguage() switch
        {
            "th" => TLanguageManager.Language.Thai,
            "fil" or "tl" => TLanguageManager.Language.Filipino,
            _ => TLanguageManager.Language.None,
        };
        if (language != TLanguageManager.Language.None)
            Game_Optione.instance.LanguageValue = (int)language;
    }
}
