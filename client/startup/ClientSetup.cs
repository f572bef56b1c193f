namespace Ironveil.Client;

/// <summary>What the engine must know of the game before it reads the first template.</summary>
public static class ClientSetup
{
    public static void Prepare()
    {
        Text.IdGiven = static (text, id) => text.Owner.Add<TextLanguage>().value = id;
        Text.IdIsKnown = TLanguageManager.HasText;
    }
}
