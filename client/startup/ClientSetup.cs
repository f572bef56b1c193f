namespace Ironveil.Client;

/// <summary>Registers the game's classes with the engine before the first template is read.</summary>
public static class ClientSetup
{
    public static void Prepare()
    {
        Text.IdGiven = static (text, id) => text.Owner.Add<TextLanguage>().value = id;
        Text.IdIsKnown = TLanguageManager.HasText;
    }
}
